/*
 * Draws the shelf and the cloth banner as layers of SVG, and publishes them with a landscape and
 * two icons under `GlimCards/Gallery`. Each drawing function joins its layers with `+`, so what
 * comes first lies at the bottom: the dark shape with the shadow, then the colour, then the fine
 * lines. Scenes ask for a picture by that prefix and its key, such as `GlimCards/Gallery/shelf`,
 * so a key can't be renamed here alone.
 */
import { COLOURS, FRAME, INK } from '../../../../assets/draw/colours.ts';
import { bevel, shadow } from '../../../../assets/draw/light.ts';
import { box } from '../../../../assets/draw/shapes.ts';
import { ink, lin, line, path, type Svg } from '../../../../assets/draw/svg.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, drawing, icon } from '../../../../assets/package.ts';

/** The board on which the albums stand. */
const shelf = (): Svg =>
  ink(box(0, 0, 240, 56, 12), 10, { filter: shadow(16, 12, 0.6) }) +
  path(box(0, 0, 240, 56, 12), { fill: lin(['#f0a860', '#b05c28', '#6a2a14']), filter: bevel(4) }) +
  path(box(0, 0, 240, 20, 10), { fill: lin(['#ffd8a0', '#e09048']) }) +
  line('M20 32H220M34 43H200', '#5a2010', 2.5, { opacity: 0.35 }) +
  line('M6 21H234', INK, 2.5, { opacity: 0.5 });

/** A banner of cloth with a gold hem, hung across the room. */
const ribbon = (): Svg =>
  path(box(0, 0, 240, 80), { fill: INK, filter: shadow(8, 9, 0.55) }) +
  path(box(0, 0, 240, 76), { fill: lin(['#e0385a', '#b01848', '#6a0a3c']) }) +
  line('M0 68H240', FRAME[1]!, 6) +
  line('M0 60H240', COLOURS.gold[2], 2, { opacity: 0.7 });

/**
 * Both drawings are 240 wide and keep 40 at either end from being stretched, which leaves 160 in
 * the middle to grow with the screen. The shelf's rounded corners of 12 lie well within those
 * ends.
 */
export default art('GlimCards/Gallery', {
  pictures: {
    ...landscape('attic', { machine: 88, scenery: 'attic', light: 'amber lamplight' }),
    shelf: drawing(240, 56, shelf, { slice: [40, 0, 40, 0], over: 28 }),
    ribbon: drawing(240, 80, ribbon, { slice: [40, 0, 40, 0], over: 24 }),
    history: icon('mantelpiece-clock', 72),
    archive: icon('card-file-box', 72),
  },
});
