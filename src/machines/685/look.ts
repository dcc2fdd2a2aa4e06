import { full, sprite } from '../../engine/scenes/source.ts';
import { cellsOf, type Look } from '../../machine/look/parts.ts';

export const look: Look = (theme, machine) => ({
  around: { onField: (field) => field === 1 && cellsOf(machine, () => sprite(`${theme}/cell`, { size: full }), field) },
});
