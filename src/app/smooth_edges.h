// How smooth the edges of what the window draws are.
#pragma once

class QWindow;

// A graphics card takes four samples of each pixel. Without a card that would cost half of the pictures a
// second; the map's lines have soft edges of their own. To be called before the window is shown.
void SmoothEdges(QWindow& window);
