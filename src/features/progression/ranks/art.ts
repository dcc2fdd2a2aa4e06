import { noto } from '../../../../assets/draw/noto.ts';
import { at } from '../../../../assets/draw/svg.ts';
import { art, drawing } from '../../../../assets/package.ts';

/** Two ears of the field around the player's face. */
const laurel = () => {
  const leaf = (angle: number) => {
    const [x, y] = [165 + 128 * Math.sin(angle), 165 - 128 * Math.cos(angle)];
    return `<g transform="translate(${x} ${y}) rotate(${(angle * 180) / Math.PI})">${at(-30, -30, 0.47, noto('herb'))}</g>`;
  };
  return [0.55, 0.9, 1.25, 1.6, 1.95, 2.3, 2.65].flatMap((angle) => [leaf(angle), leaf(-angle)]).join('');
};

export default [art('rank_up', { pictures: { laurel: drawing(330, 330, laurel, { over: 10 }) } }), art('Rank', { pictures: {} })];
