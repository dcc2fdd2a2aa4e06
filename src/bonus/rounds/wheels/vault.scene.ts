import { container, on, par, repeat, scene, sound, sprite, to, wait } from '../../../engine/scenes/source.ts';
import { halo } from '../../../framework/look/parts.ts';
import { side, spinButton } from '../../games/wheels/look.ts';
import { roundStage } from '../look.ts';
import { sectors, types } from './vault.ts';
import { sectorWheel } from './wheel.look.ts';

const assets = 'RoundVault';

export default scene(
  `${assets}/scene@.object`,
  roundStage(
    { assets, opens: ['doorway', 'side'], hero: `${assets}/bars`, tint: '#ffb84a', ribbon: 'gold' },
    container(
      {
        id: 'doorway',
        x: -230,
        y: 14,
        size: [660, 660],
        narrow: { x: -238, y: 0, scale: 1.14 },
        upright: { x: 0, y: -130, size: [660, 660] },
        states: {
          unlock: [
            sound(`${assets}/unlock`),
            on(
              'key',
              to({ alpha: 1 }),
              to({ scale: [0.2, 1.3], angle: [-90, 0] }, 520, 'spring'),
              wait(200),
              to({ angle: 90 }, 260),
              par(to({ alpha: 0, scale: 2 }, 320)),
            ),
          ],
          jackpot: [sound('big-win'), repeat(3, to({ scale: 1.03, brightness: 1.35 }, 140), to({ scale: 1, brightness: 1 }, 200))],
        },
      },
      halo(980, '#ffb84a', { alpha: 0.45 }),
      sprite(`${assets}/frame`, { size: [690, 690] }),
      sectorWheel(
        {
          id: 'door',
          assets,
          sectors,
          types: Object.fromEntries(types.map((type) => [type, `sector-${type}`])),
          fontSize: 40,
          radius: 212,
          labelStates: {
            ...Object.fromEntries(types.map((type) => [type, to({ alpha: 1 })])),
            grandLoked: to({ alpha: 1 }),
          },
          onSector: (i) => [
            sprite(`${assets}/lock`, {
              id: `lock_${i}`,
              // Nearer to the middle than the amount: the pointer's tip is at the rim.
              size: [46, 46],
              y: -160,
              alpha: 0,
              states: {
                key: to({ picture: `${assets}/key`, alpha: 1, scale: 2.1, y: -46 }),
                closed: to({ alpha: 1 }),
                open: [to({ scale: 1.4 }, 120), to({ alpha: 0, scale: 0.4 }, 260, 'in')],
              },
            }),
          ],
        },
        sprite(`${assets}/handle`, { size: [230, 230] }),
      ),
      sprite(`${assets}/key`, { id: 'key', size: [300, 300], alpha: 0, acceptTouch: false }),
    ),
    side(
      'round_vault',
      { x: 380, narrow: { x: 400, scale: 1.08 }, upright: { x: 0, at: 'bottom', y: -284, scale: 0.8 } },
      spinButton('btn_spin'),
    ),
  ),
);
