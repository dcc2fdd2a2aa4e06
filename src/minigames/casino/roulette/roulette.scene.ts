/*
 * Lays out the roulette table: the board with its chip places, the wheel with its ball, the drawn
 * number above the wheel and the sign for open bets, all within one hall. The hall's states move
 * the focus between wheel and board. `roulette.ts` drives the scene by the ids and state names
 * given here, so both must change together. The ids of the chip places are the keys of
 * `roulettePlaces`, which `winsAt` returns too.
 */
import { container, full, on, par, row, scene, sprite, text, to, visible } from '../../../engine/scenes/source.ts';
import { floating, halo } from '../../../framework/look/parts.ts';
import { range } from '../../../runtime/numbers.ts';
import {
  chipPlace,
  chipStack,
  dealer,
  dialog,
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
import { numberColorMap } from '../places.ts';

/**
 * The map holds 0 to 36, so the `!` is right for the 1 to 36 that the board asks for.
 */
const colourOf = (number: number): PlaceColour => numberColorMap.get(number)!.name;
const numeral = (words: string, fontSize = 27) => text(words, 'label', { size: full, margin: 3, fontSize });
const outside = (id: string, words: string, colour: PlaceColour = 'plain') =>
  chipPlace(id, colour, { size: ['16.66%', '100%'] }, numeral(words, 21));

/** Numbers in columns of three, the highest at the top, and below them what covers many at once. */
const zero = '7.6%';
/**
 * Together with `zero` this makes 100%. The lower rows use the same width from the right edge, so
 * each dozen stands below its own four columns: `dozen1` below those of 1 to 12.
 */
const numbers = '92.4%';
const board = container(
  { id: 'boardArea', size: [730, 284], x: 226, y: 96, upright: { size: [640, 408], x: 0, y: 278 } },
  container(
    { at: 'top', size: ['100%', '63.5%'] },
    chipPlace('n0', 'green', { at: 'left', size: [zero, '100%'] }, numeral('0', 34)),
    row(
      { at: 'right', size: [numbers, '100%'] },
      range(12).map((column) =>
        container(
          { flow: 'down', size: ['8.33%', '100%'] },
          [3, 2, 1].map((line) => {
            // The first column reads 3, 2, 1 from the top, and the last, with `column` 11, reads
            // 36, 35, 34.
            const number = 3 * column + line;
            return chipPlace(`n${number}`, colourOf(number), { size: ['100%', '33.33%'] }, numeral(String(number)));
          }),
        ),
      ),
    ),
  ),
  container(
    { flow: 'down', at: 'bottom right', size: [numbers, '36%'] },
    row(
      { size: ['100%', '50%'] },
      range(3).map((i) => chipPlace(`dozen${i + 1}`, 'plain', { size: ['33.33%', '100%'] }, numeral(`casino_dozen_${i + 1}`, 23))),
    ),
    row(
      { size: ['100%', '50%'] },
      outside('low', '1-18'),
      outside('even', 'casino_even'),
      outside('red', 'casino_red', 'red'),
      outside('black', 'casino_black', 'black'),
      outside('odd', 'casino_odd'),
      outside('high', '19-36'),
    ),
  ),
);

/**
 * `rollBall` takes its radius from the width of `disc`: 330 gives 165, and its rim at 1.1 of that
 * is 181.5, which fits the ball's y of -181 in `default`. Whoever resizes the disc has to move the
 * ball's start as well.
 */
const wheel = container(
  { id: 'wheelSpot', size: [440, 440], x: -400, y: 46, upright: { x: -128, y: -138, scale: 0.88 } },
  halo(560, '#ffdc8a', { alpha: 0.45 }),
  container(
    {
      id: 'roulette',
      state: 'default',
      states: { default: on('ball', to({ x: 0, y: -181 })), rests: on('ball', to({ scale: [1.5, 1] }, 300, 'spring')) },
    },
    sprite('Casino/bowl', { size: [440, 440] }),
    sprite('Casino/disc', { id: 'disc', size: [330, 330] }),
    sprite('Casino/ball', { id: 'ball', size: [26, 26] }),
  ),
);

/**
 * Sets the wheel and the board in both cases, so that any state after `ShowRoulette` undoes what
 * that one did.
 */
const focus = (isWheel: boolean) =>
  par(on('wheelSpot', to({ scale: isWheel ? 1.09 : 1 }, 420)), on('boardArea', to({ alpha: isWheel ? 0.55 : 1 }, 300)));

/**
 * Shares the position of `wheelSpot` in both layouts, so the two have to move together. The state
 * names are built from the colours: `red` gives `hideRed`, as `numberColorMap` has it in
 * `hideColor`. A colour state makes its plate visible and then fades the dialog in; a hide state
 * fades it out first and then hides that one plate, so it must be the one of the colour last
 * shown.
 */
const drawn = container(
  {
    id: 'resultsDialog',
    size: [128, 128],
    x: -400,
    y: 46,
    alpha: 0,
    upright: { x: -128, y: -138 },
    states: {
      default: to({ alpha: 0 }),
      ...Object.fromEntries(
        ['red', 'black', 'green'].flatMap((colour) => [
          [colour, [visible(`drawn-${colour}`), par(to({ alpha: 1 }, 120), to({ scale: [2, 1] }, 380, 'spring'))]],
          [`hide${colour[0]!.toUpperCase()}${colour.slice(1)}`, [to({ alpha: 0 }, 220), visible(`drawn-${colour}`, false)]],
        ]),
      ),
    },
  },
  halo(250, '#fff3b0'),
  ['red', 'black', 'green'].map((colour) => sprite(`Casino/place-${colour}`, { id: `drawn-${colour}`, size: full, hidden: true })),
  text('', 'title', { id: 'numberTxt', size: full, fontSize: 76 }),
);

/**
 * `RouletteTable` finds the scene by this name. Of the hall's states, `playRoulette` itself uses
 * `ShowRoulette`, `ShowResults` and `IdleGame`.
 */
export default [
  scene(
    'Casino/RouletteBonus/scene@.object',
    hall(
      'resource',
      {
        ShowInfo: focus(false),
        ShowGame: focus(false),
        IdleGame: focus(false),
        ShowRoulette: focus(true),
        ShowResults: focus(false),
      },
      table(
        dealer({ at: 'top', x: -96, y: 4, scale: 0.86, upright: { at: 'top left', x: 0, y: 31, scale: 0.84 } }),
        tableFront,
        felt('green', { at: 'bottom', y: 4, size: [1256, 450], upright: { size: [712, 944] } }),
        speech({ at: 'top', x: 186, y: 74, upright: { at: 'top', x: 130, y: 96 } }),
        stats({ at: 'top right', x: -2, y: 64, size: [236, 184], upright: { at: 'top right', y: 360, x: -36, size: [230, 190] } }),
        board,
        wheel,
        drawn,
        chipStack({ at: 'bottom', x: -84, y: -14, upright: { at: 'bottom left', x: 26, y: -26 } }),
        playButtons({ at: 'bottom right', x: -34, y: -18, upright: { x: -26, y: -34 } }),
        dialog(
          'betDialog',
          { at: 'bottom', x: 156, y: -34, size: [210, 60], upright: { at: 'middle', x: 199, y: -14, size: [230, 60] } },
          'Casino/chip',
          sprite('ui/field', { size: full }),
          text('casino_bets_open', 'caption', { size: full, margin: [12, 4, 12, 6], fontSize: 22, ...floating(0) }),
        ),
      ),
      tableTop({ title: 'casino_roulette_title', line: 'casino_roulette_welcome', rules: 'casino_roulette_rules' }),
    ),
  ),
];
