// How smooth the edges of what the window draws are.
#pragma once

class QWindow;

// Where a graphics card draws, each pixel is seen four times. Without one that would cost half of the
// pictures a second; the map's lines have soft edges of their own. To be called before the window is shown.
void SmoothEdges(QWindow& window);
