#pragma once

// A yardstick for the page of a text condition: its controls as the toolkit's own, made, painted and deleted.
void ShowToolkitMatchControls();
