import { container, scene, sprite, text, to } from '../../../engine/scenes/source.ts';
import { boardScene, lines } from './board.look.ts';
import { stars } from './stars.ts';
import { wildFound } from './wild-found.look.ts';

const assets = 'BonusCarnival';

export default scene(
  `${assets}/scene@.object`,
  container(
    {},
    boardScene(
      {
        assets,
        title: 'match_carnival',
        features: stars,
        places: lines([5, 5, 5], 152, 148),
        upright: lines([3, 3, 3, 3, 3], 196, 174),
        size: 142,
        uprightScale: 1.2,
        seat: 'booth',
        fidget: [to({ scaleX: 0.86 }, 160), to({ scaleX: 1 }, 240)], // somebody peeps out
        board: { x: -120, y: 50, narrow: { x: -110, scale: 0.86 }, upright: { x: 0, y: 150 } },
        panels: { narrow: { scale: 0.86, x: -8 }, upright: { at: 'top', x: 0, y: 164, columns: 5, gap: 8 } },
        heading: { x: -120, upright: { x: 0, y: 46 } },
        paysCoins: false,
      },
      sprite(`${assets}/marquee`, {
        x: -120,
        y: 50,
        size: [836, 520],
        narrow: { x: -110, scale: 0.86 },
        upright: { x: 0, y: 150, size: [660, 976] },
      }),
    ),
    wildFound(
      { icons: Object.fromEntries(stars.map((name) => [name, `${assets}/feature-${name}`])), ground: '#1c0428', tint: '#ffd04a' },
      text('match_until_end', 'title', { y: 142, size: [640, 66], fontSize: 44, upright: { y: 345, scale: 1.5, size: [450, 66] } }),
    ),
  ),
);
