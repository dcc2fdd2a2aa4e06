/*
 * Layers a desert railway scene from sky to cactus, with ridges drawn between the mesas, trestle
 * and arch so that they hide the feet of what stands behind. A distance passed to the painter is
 * larger for the far mesas (0.65) than for the near one (0.25).
 */
import { painted } from './painter.ts';
import { rock } from './things.ts';

/** Mesas, an arch of rock and a railway on its trestle. */
export const canyon = painted((p) => {
  const mesa = (distance: number) =>
    p.shaded('M-150 10L-92 -70L-82 -190L-30 -198L-24 -168H10L16 -206L74 -200L88 -76L156 10z', '#dc6434', distance) +
    p.flat('M40 -203L74 -200L88 -76L156 10H64L46 -70z', '#701c28', distance, 0.4) +
    p.stroke('M-84 -140H80M-88 -104H83', '#ffb070', 4, distance + 0.1);
  const arch =
    p.shaded(
      'M-150 10L-124 -240Q-100 -350 10 -346Q116 -340 124 -230L150 10H74L62 -190Q50 -270 0 -270Q-56 -266 -62 -186L-70 10z',
      '#d0542c',
    ) + p.stroke('M-132 -130H-68M-126 -190H-66M68 -140H130M72 -70H138M-80 -304Q0 -336 78 -300', '#f8a060', 5);
  // The beam runs from -30 to 30 and the row below places trestles 60 apart at scale 1, so the
  // beams meet as one track; change both together.
  const trestle = () =>
    p.stroke('M-30 -96H30', '#4a2414', 9, 0.15) + p.stroke('M-30 -92V20M-30 -90L30 -40L-30 10M30 -90L-30 -40L30 10', '#7a4424', 4, 0.15);
  return [
    p.heavens(0.8, 0.24, 50, 3),
    p.row(0.66, 420, 0.7, () => mesa(0.65), 1),
    p.put(0.85, 0.7, 1.3, mesa(0.25)),
    p.ridge(0.69, 8, '#e89850', 0.3),
    p.row(0.76, 60, 1, trestle),
    p.ridge(0.77, 10, '#e0843c'),
    p.put(0.15, 0.8, 1, arch),
    p.ridge(0.85, 10, '#a84c28'),
    p.pair(0.05, 0.9, 1.3, rock(p, '#c05c38')),
    p.put(0.2, 0.87, 0.7, rock(p, '#c05c38')),
    p.put(0.82, 0.87, 1, p.prop('cactus', 170)),
  ];
});
