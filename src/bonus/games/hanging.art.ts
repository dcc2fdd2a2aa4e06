import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { drawing, type Drawings } from '../../../assets/package.ts';

/** The picture `cord`, of any length, for things that would float in the air without it. */
export const onCords: Drawings = {
  cord: drawing(18, 132, () => solid([{ d: box(5, 4, 8, 124, 4), c: ['#ffe0a0', '#d89a4a', '#8a5420'] }], { line: 5, drop: false }), {
    slice: [0, 16, 0, 16],
  }),
};
