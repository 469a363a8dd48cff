import Vardenhold

DownfallPicture { readonly property string level: "map" }
