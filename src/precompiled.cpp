// The precompiled header belongs to this file; the rooms reuse it.
