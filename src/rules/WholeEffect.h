#pragma once

// An effect as players know it: with what everybody has without any bonus, such as one march at once.
int WholeEffect(int effect, int bonus);
