import {
  button,
  container,
  full,
  looks,
  on,
  par,
  repeat,
  scene,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { floating, halo } from '../../../framework/look/parts.ts';
import { finale, opening, soundState, world } from '../../look/parts.ts';
import { lines, shelves } from './board.look.ts';

const assets = 'BonusPirates';
/** Fewer in front: the pirates come into the corners beside them. */
const places = lines([6, 5, 4], 176, 148);
const upright = lines([3, 3, 3, 3, 3], 200, 164);

function chest(i: number): SourceNode {
  const [[x, y], [uprightX, uprightY]] = [places[i]!, upright[i]!];
  const opens = [to({ y: -26 }, 110), visible(`closed_${i}`, false), visible(`found_${i}`), to({ y: 0 }, 300, 'spring')];
  return button(
    `item_${i}`,
    {
      x,
      y,
      size: [156, 136],
      upright: { x: uprightX, y: uprightY, scale: 1.14 },
      touchable: false,
      states: { open: [on('light', to({ alpha: [0.9, 0.25] }, 500)), opens], left: [opens, to({ brightness: 0.48, scale: 0.88 }, 200)] },
    },
    halo(220, '#ffe46a', { id: 'light', alpha: 0 }),
    sprite(`${assets}/chest`, {
      id: `closed_${i}`,
      size: [156, 156],
      states: { rattle: [wait(i * 230), repeat(Infinity, to({ angle: 4 }, 60), to({ angle: -4 }, 80), to({ angle: 0 }, 60), wait(3300))] },
      state: 'rattle',
    }),
    container(
      { id: `found_${i}`, hidden: true },
      looks(
        { id: `kind_${i}` },
        {
          COINS: sprite(`${assets}/coins`, { y: 2, size: [138, 138] }),
          SILVER: sprite(`${assets}/silver`, { y: -4, size: [108, 108] }),
          GOLD: sprite(`${assets}/gold`, { y: -4, size: [108, 108] }),
        },
      ),
      text('', 'amount', { id: 'value', at: 'bottom', y: -12, size: [150, 46], fontSize: 40 }),
    ),
  );
}

/** Waits behind the edge of the screen until somebody finds him. */
const pirate = (i: number, picture: string, from: -1 | 1): SourceNode =>
  container(
    {
      at: from < 0 ? 'bottom left' : 'bottom right',
      y: -6,
      size: [230, 300],
      narrow: { scale: 0.7 },
      upright: { at: from < 0 ? 'top left' : 'top right', y: 190, scale: 0.7 }, // over the first chests
    },
    container(
      {
        id: `pirates_${i}`,
        states: {
          away: to({ x: from * 460 }),
          appear: [
            to({ x: [from * 460, 0] }, 620, 'spring'),
            repeat(2, to({ angle: 7 }, 130), to({ angle: -7 }, 170)),
            to({ angle: 0 }, 120),
          ],
          stay: to({ x: 0 }),
        },
        state: 'away',
      },
      halo(340, i ? '#ffcf3f' : '#d8e4ff', { alpha: 0.8 }),
      // The parrot sits on a beam at the screen's edge.
      i === 0 && sprite(`${assets}/shelf`, { x: -60, y: 112, size: [290, 34] }),
      sprite(`${assets}/${picture}`, { size: [230, 230], ...(i > 0 && floating(5)) }),
    ),
  );

export default scene(
  `${assets}/scene@.object`,
  container(
    { id: 'root' },
    container(
      { id: 'game', states: opening('heading', 'chests', 'totalWinContainer') },
      world(assets),
      soundState('sound_click', 'button'),
      soundState('sound_win', 'coins'),
      soundState('sound_goldPirat', 'level-up'),
      soundState('sound_silverPirat', `${assets}/silver`),
      soundState('sound_appearPirat', `${assets}/cannon`),
      soundState('sound_totalWin', 'coins'),
      container(
        { id: 'chests', y: 0, narrow: { scale: 0.88 }, upright: { y: 10 } },
        shelves(assets, { places, upright, size: 136, uprightScale: 1.14 }),
        places.map((_, i) => chest(i)),
      ),
      pirate(0, 'parrot', -1),
      pirate(1, 'captain', 1),
      text('match_pirates', 'shout', {
        id: 'heading',
        at: 'top',
        y: 8,
        size: [760, 100],
        fontSize: 70,
        upright: { y: 110, size: [680, 120] },
      }),
      container(
        {
          id: 'totalWinContainer',
          at: 'bottom',
          y: -12,
          size: [400, 86],
          upright: { y: -70, scale: 1.15 },
          states: { win: par(to({ scale: [1.14, 1] }, 360, 'spring')) },
        },
        sprite('ui/panel-gold', { size: full }),
        text('bonus_total_win', 'label-small', { at: 'top', y: 6, size: [340, 28], fontSize: 23 }),
        text('0', 'label', { id: 'txt_totalWin', y: 12, size: [360, 50], fontSize: 46 }),
      ),
      finale({ hero: `${assets}/captain`, tint: '#ff8a4a', ribbon: 'red' }),
    ),
  ),
);
