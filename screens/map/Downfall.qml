import Vardenhold

DownfallPicture { readonly property int level: -2 }
