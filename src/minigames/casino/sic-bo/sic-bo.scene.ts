/*
 * Lays out the sic bo table: the board with its chip places, the box in which the dice are shaken,
 * and the dialogs around them. The ids of the places are the keys of `sicBoPlaces`, and the
 * printed payouts come from there too, except those of the single faces. The hall has the same
 * state names as that of roulette, but here none of them dims the board.
 */
import { container, full, on, par, play, row, scene, sound, sprite, text, to } from '../../../engine/scenes/source.ts';
import { halo } from '../../../framework/look/parts.ts';
import { range } from '../../../runtime/numbers.ts';
import {
  chipPlace,
  chipStack,
  dealer,
  dieFrames,
  felt,
  hall,
  type PlaceColour,
  playButtons,
  speech,
  stats,
  table,
  tableFront,
  tableTop,
} from '../look.ts';
import { sicBoPlaces } from '../places.ts';

const words = (key: string, fontSize: number, y = -8) => text(key, 'label', { y, size: ['92%', 40], fontSize });
/**
 * Takes the figure from the rules, so `triple` reads ×32. An id that `sicBoPlaces` lacks would
 * print as ×undefined.
 */
const pays = (id: string) => text(`×${sicBoPlaces[id]}`, 'small', { at: 'bottom', y: -4, size: ['90%', 24], fontSize: 22 });
const large = (id: string, key: string, colour: PlaceColour, width: `${number}%`) =>
  chipPlace(id, colour, { size: [width, '100%'] }, words(key, 27), pays(id));

/**
 * From top to bottom: what covers many throws, two rows of sums, and the faces. The faces carry a
 * fixed `x2-4`, because `winsWith` pays 2, 3 or 4 for one, two or three dice with that face; a
 * change of that rule has to be made here by hand.
 */
const board = container(
  { id: 'boardArea', flow: 'down', gap: 4, size: [736, 284], x: 226, y: 96, upright: { x: 0, y: 278, size: [632, 408] } },
  row(
    { size: ['100%', '27%'] },
    large('small', 'casino_small', 'black', '23%'),
    large('odd', 'casino_odd', 'violet', '17%'),
    large('triple', 'casino_triple', 'red', '20%'),
    large('even', 'casino_even', 'violet', '17%'),
    large('big', 'casino_big', 'black', '23%'),
  ),
  [0, 7].map((first) =>
    row(
      { size: ['100%', '23%'] },
      range(7).map((i) => {
        // The first row runs from `sum4` to `sum10`, the second from 7 + 0 + 4 = 11 to 7 + 6 + 4 =
        // 17. Totals of 3 and 18 have no place, as only triples reach them.
        const id = `sum${first + i + 4}`;
        return chipPlace(id, 'plain', { size: ['14.28%', '100%'] }, words(String(first + i + 4), 29), pays(id));
      }),
    ),
  ),
  row(
    { size: ['100%', '25%'] },
    range(6).map((i) =>
      chipPlace(
        `face${i + 1}`,
        'green',
        { size: ['16.66%', '100%'] },
        sprite(`Casino/die-${i + 1}`, { size: [54, 54], at: 'left', x: 5, upright: { at: 'top', x: 0, y: 10, size: [54, 54] } }),
        text('x2-4', 'small', {
          at: 'right',
          x: -8,
          size: ['40%', 26],
          fontSize: 20,
          upright: { at: 'bottom', x: 0, y: -6, size: ['90%', 26] },
        }),
      ),
    ),
  ),
);

/**
 * Swings less and less and ends at 0, so the box stands straight again however often this is
 * repeated. One pass takes 5 x 90 = 450, and `anim` plays two.
 */
const shaken = [-8, 7, -6, 5, 0].map((angle) => to({ angle }, 90));
/**
 * In `anim` the dome comes down first, and only then do the box and the three dice move, all at
 * once. The dice are found as `dice_0` to `dice_2`, so those ids must stay in step with the range.
 * `open` lifts the dome and fades it out, which uncovers the dice.
 */
const box = container(
  {
    id: 'diceBox',
    size: [420, 300],
    x: -404,
    y: 56,
    upright: { x: -122, y: -126, scale: 0.9 },
    states: {
      anim: [
        on('dome', to({ y: [-190, 0], alpha: [0, 1] }, 260, 'in')),
        sound('Casino/dice'),
        par(on('shaken', ...shaken, ...shaken), ...range(3).map((i) => on(`dice_${i}`, play('anim')))),
      ],
      open: on('dome', to({ y: -190, alpha: 0 }, 380)),
    },
  },
  halo(520, '#ffdc8a', { alpha: 0.45 }),
  container(
    { id: 'shaken', pivot: 'bottom' },
    sprite('Casino/plate', { size: full }),
    dieFrames('dice_0', 104, { x: -96, y: 26 }),
    dieFrames('dice_2', 104, { x: 94, y: 22 }),
    dieFrames('dice_1', 104, { x: 0, y: 62 }),
    sprite('Casino/dome', { id: 'dome', size: full, alpha: 0 }),
  ),
);

/**
 * Brings the board to full alpha, whatever it was before. All five states of the hall share it,
 * since the names must exist even where nothing else changes.
 */
const calm = on('boardArea', to({ alpha: 1 }, 200));

/**
 * Unlike roulette, this scene gives `tableTop` a `won` part: two empty texts, one for the formula
 * and one for the total, to be filled by their ids.
 */
export default [
  scene(
    'Casino/SicBo/scene@.object',
    hall(
      'resource',
      { ShowInfo: calm, ShowGame: calm, IdleGame: calm, ShowRoulette: calm, ShowResults: calm },
      table(
        dealer({ at: 'top', x: -96, y: 4, scale: 0.86, upright: { at: 'top left', x: 0, y: 31, scale: 0.84 } }),
        tableFront,
        felt('violet', { at: 'bottom', y: 4, size: [1256, 450], upright: { size: [712, 944] } }),
        speech({ at: 'top', x: 186, y: 74, upright: { at: 'top', x: 130, y: 96 } }),
        stats({ at: 'top right', x: -2, y: 64, size: [236, 184], upright: { at: 'top right', y: 360, x: -36, size: [230, 190] } }),
        board,
        box,
        chipStack({ at: 'bottom', x: -100, y: -22, upright: { at: 'bottom left', x: 26, y: -26 } }),
        playButtons({ at: 'bottom right', x: -34, y: -18, upright: { x: -26, y: -34 } }),
      ),
      tableTop({
        title: 'casino_sicbo_title',
        line: 'casino_sicbo_welcome',
        rules: 'casino_sicbo_rules',
        won: {
          height: 92,
          lines: [
            text('', 'caption', { id: 'winDialogFormulaTxt', at: 'bottom', y: -68, size: ['90%', 34], fontSize: 25 }),
            text('', 'amount', { id: 'winDialogTotalWinTxt', at: 'bottom', y: -24, size: ['90%', 44], fontSize: 36 }),
          ],
        },
      }),
    ),
  ),
];
