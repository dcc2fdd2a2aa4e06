import { featureState, type Grid, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { sent, some } from '../../machine/wire/forms.ts';
import { int } from '../../runtime/record.ts';

const goldenOf: Readonly<Record<number, number>> = { 2: 22, 3: 23, 4: 24, 5: 25, 6: 26 };

/** The first field has none, so the states are counted from the second one. Whatever it is called, their icons are the only list in them. */
export const goldenIn = (spin: Spin, field: number): readonly number[] =>
  some(int)(Object.values(featureState('GOLDEN_ICONS', sent, field - 1)(spin)).find(Array.isArray));

function gilded(icons: Grid, spin: Spin, field: number): Grid {
  const golden = goldenIn(spin, field);
  return icons.map((lines) => lines.map((icon) => (golden.includes(icon) ? (goldenOf[icon] ?? icon) : icon)));
}

/** In free spins each field has symbols of gold: while it turns, where it stops, and for who comes back into them. */
export const goldenIcons = feature({
  play: {},
  brings: {
    pictures: { 22: 'golden-orchid', 23: 'golden-butterfly', 24: 'golden-parrot', 25: 'golden-lantern', 26: 'golden-ladybug' },
    stops: [(icons, spin, field) => (spin.was === 'freeSpin' ? gilded(icons, spin, field) : icons)],
    strips: [(strips, spin, _, field) => (spin.next === 'freeSpin' ? gilded(strips, spin, field) : strips)],
    opening: [(icons, spin, field) => (spin.next === 'freeSpin' ? gilded(icons, spin, field) : icons)],
  },
});
