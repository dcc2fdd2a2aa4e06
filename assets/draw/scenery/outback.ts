/*
 * Builds the rock, a cluster of leaves and a gum tree around 0, 0, then lists them with ridges and
 * grass from the sky to the foreground. The cluster serves both as the crown of the gum and,
 * small, as distant bushes. Ridges come after what stands behind them and hide its foot.
 */
import { lighter } from '../colours.ts';
import { oval } from '../shapes.ts';
import { at, each } from '../svg.ts';
import { painted } from './painter.ts';
import { grass, rock } from './things.ts';

/** Red earth and a rock like a sleeping giant, between pale gum trees full of leaves. */
export const outback = painted((p) => {
  const giant =
    p.shaded('M-420 20Q-400 -110 -300 -142Q-180 -176 -60 -164Q80 -184 220 -150Q360 -128 420 20z', '#e0603c', 0.25) +
    each(9, (i) => p.stroke(`M${i * 84 - 330} -128q${(i % 3) * 8 - 8} 60 6 130`, '#a03c30', 7, 0.25));
  // The remainders scatter the strokes without using `p.chance`, so all clusters look alike:
  // stroke 5 starts at -85, 7.
  const leaves = (x: number, y: number, size: number) =>
    at(
      x,
      y,
      size,
      p.shaded(oval(0, 0, 74, 40) + oval(-52, 18, 46, 28) + oval(54, 16, 46, 28), '#4c9474'),
      each(16, (i) => p.stroke(`M${((i * 37) % 180) - 90} ${((i * 23) % 44) - 20}q6 18 -3 36`, i % 2 ? '#8cd0a0' : '#2c7058', 6)),
    );
  // Clusters are centred just beyond the ends of the boughs, as 96, -324 for the bough ending at
  // 84, -300, and come last to cover those ends.
  const gum =
    p.stroke('M0 10Q-18 -110 6 -210T-6 -400', '#f4e4dc', 34) +
    p.stroke('M2 -170Q60 -220 84 -300M-2 -250Q-60 -290 -84 -350', '#f4e4dc', 17) +
    each(9, (i) => p.stroke(`M${(i % 3) * 8 - 14} ${-i * 42 - 10}q10 12 4 26`, '#c89c94', 6)) +
    leaves(0, -430, 1.25) +
    leaves(96, -324, 1) +
    leaves(-98, -372, 1);
  return [
    p.heavens(0.76, 0.25, 76, 4),
    p.ridge(0.64, 10, '#c87860', 0.6),
    p.put(0.56, 0.67, 1.1, giant),
    p.row(0.685, 110, 0.3, () => leaves(0, 0, 1), 1.4),
    p.ridge(0.7, 8, '#e8804c', 0.12),
    p.row(0.74, 80, 0.6, () => grass(p, lighter('#a8b870', 0.2)), 1.4),
    p.ridge(0.79, 10, '#d0603c'),
    p.put(0.87, 0.82, 0.95, gum),
    p.put(0.14, 0.84, 1.1, gum),
    p.put(0.235, 0.85, 0.7, rock(p, '#e07850')),
    p.row(0.88, 64, 0.85, () => grass(p, p.pick(['#c8c068', '#98a858', '#e0cc80'])), 1),
  ];
});
