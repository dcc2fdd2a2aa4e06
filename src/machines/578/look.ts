import { column, container, fill, forever, full, on, par, row, type SourceNode, sprite, text, to } from '../../engine/scenes/source.ts';
import { glowingFrame } from '../../machine/look/light.ts';
import { type Look, small } from '../../machine/look/parts.ts';
import { floor, litLines, zone } from './dance-floor.ts';

const colours = ['#ff3ca8', '#3cd8ff', '#ffe03c', '#8a5cff', '#4cff9a'];
const five = [0, 1, 2, 3, 4];
const dark = '#10061e';
const { few, all } = litLines;

/** A tile of the floor, which pulses in its own time. */
const tile = (line: number, reel: number): SourceNode =>
  container(
    { size: ['20%', '100%'] },
    fill(colours[(line * 2 + reel) % colours.length]!, {
      size: full,
      margin: 1.5,
      states: { pulse: forever(to({ alpha: 0.45 }, 380 + 70 * ((line + 2 * reel) % 5), 'linear'), to({ alpha: 1 }, 380, 'linear')) },
      state: 'pulse',
    }),
  );

/** Its lower lines are dark until the bet lights them. */
const tiles: SourceNode = container(
  {
    id: floor,
    size: [136, 136],
    narrow: { scale: 0.66 },
    upright: { scale: 0.78 },
    states: {
      [`lit_${few}`]: on('night', to({ alpha: 1 }, 260)),
      [`lit_${all}`]: on('night', to({ alpha: 0 }, 260)),
    },
  },
  fill(dark, { size: full, margin: -4 }),
  column(
    { size: full },
    five.map((line) =>
      row(
        { size: ['100%', '20%'] },
        five.map((reel) => tile(line, reel)),
      ),
    ),
  ),
  container(
    { id: 'night', at: 'bottom', size: ['100%', `${(100 * (all - few)) / all}%`] },
    fill(dark, { size: full, alpha: 0.88 }),
    sprite('ui/lock', { x: -40, size: [42, 42] }),
    text('', 'amount', { id: 'txt_litFrom', x: 24, size: [78, 40], fontSize: 32 }),
  ),
);

/** On the reels, neon runs round the lines that count. */
const frame = (lines: number): SourceNode =>
  container(
    { id: `frame_${lines}`, at: 'top', size: ['100%', `${(100 * lines) / all}%`], alpha: 0 },
    glowingFrame('#ff5cc8', { margin: -1 }),
  );
const lit = (lines: number) =>
  par(on(`frame_${few}`, to({ alpha: lines === few ? 1 : 0 }, 260)), on(`frame_${all}`, to({ alpha: lines === all ? 1 : 0 }, 260)));

export const look: Look = (theme) => ({
  around: {
    left: container({ size: [168, 168], narrow: small, upright: { size: [132, 120] } }, sprite(`${theme}/panel`, { size: full }), tiles),
    symbols: container({ id: zone, states: { [`lit_${few}`]: lit(few), [`lit_${all}`]: lit(all) } }, frame(few), frame(all)),
  },
});
