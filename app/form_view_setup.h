#pragma once

// At start-up: tells the form view how to reach the main window, and Design Mode which commands it blocks.
void SetUpFormView();
