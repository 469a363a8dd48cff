import Vardenhold

DownfallPicture {}
