import { COLOURS, FRAME, INK } from '../../../../../assets/draw/colours.ts';
import { bevel, shadow } from '../../../../../assets/draw/light.ts';
import { box, oval } from '../../../../../assets/draw/shapes.ts';
import { ink, lin, line, path, rad, type Svg } from '../../../../../assets/draw/svg.ts';
import { art, drawEach, drawing, icon } from '../../../../../assets/package.ts';

const wood = ['#b0622a', '#7a3a12', '#4a1e06'];

/** A display case of dark wood with a gilded arch. */
const cabinet = (): Svg => {
  const arch = 'M8 60Q8 30 46 28Q70 0 94 28Q132 30 132 60V212Q132 222 122 222H18Q8 222 8 212z';
  return (
    ink(arch, 10, { filter: shadow(4, 6, 0.55) }) +
    path(arch, { fill: lin(wood), filter: bevel(4, '#2a0e02') }) +
    line(arch, lin(FRAME), 5) +
    path(box(18, 54, 104, 158, 10), { fill: rad(['#8a1438', '#4a0620', '#22020e'], [0.5, 0.25, 0.8]), stroke: INK, 'stroke-width': 3 })
  );
};
/** The board on which regalia lie. */
const board = (): Svg =>
  ink(box(0, 0, 60, 12, 4), 4, { filter: shadow(3, 3, 0.5) }) + path(box(0, 0, 60, 12, 4), { fill: lin(COLOURS.gold.slice(0, 3)) });
/** A dent in the cushion for what is still missing. */
const dent = (): Svg =>
  path(oval(32, 32, 26, 22), { fill: '#12000a', opacity: 0.55 }) + line(oval(32, 33, 26, 22), '#ff9cb4', 2, { opacity: 0.35 });

export default art('JackpotItems', {
  pictures: {
    cabinet: drawing(140, 230, cabinet, { slice: [40, 64, 40, 24], over: 20 }),
    board: drawing(60, 12, board, { slice: [8, 0, 8, 0] }),
    dent: drawing(64, 64, dent, { detail: 0.6 }),
    ...drawEach({ ring: 'ring', chalice: 'trophy', crown: 'crown' }, '', (name) => icon(name, 128)),
  },
});
