/*
 * Lays out the board in the player's panel, the two items that lie on its cells, and the popups
 * for prizes, free spins and interruptions. The scenes hold no game state: texts that depend on it
 * start empty and carry an id, and the board has empty holders for cells, marks and pawn. Most
 * popups come from two builders, reward with an amount and note without one. Ids such as
 * snakesWindow, levelTxt, coinsText and okBtn are also used by the tests or stories, so renaming
 * one means changing it there too.
 */
import {
  button,
  clip,
  column,
  container,
  forever,
  full,
  holder,
  scene,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../../../framework/look/arena.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { floating, glint, halo, rays, withIcon } from '../../../framework/look/parts.ts';
import { arriving } from '../../../framework/look/popups.ts';
import { golden, type Theme } from '../../../framework/look/theme.ts';
import { cellSize, columns, itemSize, jungle } from './theme.ts';

/** A window onto the board, which moves with the pawn, and the dice. It fills the player's panel. */
const board = button(
  'boardBtn',
  { size: full },
  clip(
    { id: 'snakesWindow', margin: [0, 20, 0, 56], narrow: { margin: [0, 16, 0, 56] }, upright: { margin: [56, 0, 24, 0] } }, // between the button that closes it, dice and timer
    container(
      { id: 'board', at: 'top left', pivot: 'top left', size: [columns * cellSize, 500] },
      ['cells', 'marks', 'pawnItemHolder'].map((id) => holder(id, { size: full })),
    ),
  ),
  container(
    {
      id: 'dice',
      at: 'bottom left',
      size: [48, 48],
      upright: { at: 'top left', x: 0, y: 4 },
      state: 'rests',
      states: {
        rests: to({ angle: 0, scale: 1 }),
        rolls: [visible('rolled'), to({ angle: [0, 340], scale: [1, 1.35] }, 420, 'linear'), to({ angle: 360, scale: 1 }, 260, 'spring')],
        calls: forever(to({ angle: 12 }, 110), to({ angle: -12 }, 110), to({ angle: 0 }, 160, 'spring'), wait(900)),
      },
    },
    sprite('SlotSnakesModule/dice', { size: full }),
    sprite('SlotSnakesModule/blank-die', { id: 'rolled', size: full, hidden: true }),
    text('', 'label', { id: 'diceTxt', size: [38, 38], fontSize: 28 }),
  ),
  container(
    { at: 'bottom right', y: -6, size: [62, 34], upright: { at: 'bottom left', x: -3, y: 0, size: [56, 32] } },
    sprite('ui/field', { size: full, margin: [0, 0, 0, 0] }),
    text('', 'label-small', { id: 'diceTimeTxt', size: full, margin: [5, 3, 5, 3], fontSize: 22, upright: { margin: [1, 2, 1, 2] } }),
  ),
);

/**
 * At 44 the item leaves 3 free on each side of a cell of 50. Only the picture floats; the level is
 * a sibling and keeps its place, so it stays readable.
 */
const mark = container(
  { id: 'questionMark', size: [itemSize, itemSize] },
  sprite('SlotSnakesModule/box', { size: full, ...floating(3, 1500) }),
  text('', 'label-small', { id: 'levelTxt', at: 'bottom right', size: [22, 22], fontSize: 22 }),
);
/**
 * The negative margin lets the picture reach 4 beyond the item on each side, 52 in all, so it
 * slightly overlaps the edges of its cell.
 */
const bag = container(
  { id: 'moneyBag', size: [itemSize, itemSize] },
  sprite('SlotSnakesModule/bag', { size: full, margin: -4, ...floating(3, 1100) }),
);

/**
 * Title and line are keys of texts, and hero is the path of a picture. The names given to arriving
 * must match the ids of the parts below, such as hero, coins and okBtn. The amount goes into
 * coinsText, which is empty until the popup is shown.
 */
const reward = (theme: Theme, title: string, line: string, hero: string) =>
  container(
    { size: [600, 454], fit: 0.92, y: 30, states: arriving('ribbon', 'hero', 'coins', 'okBtn') },
    rays(1000, theme.glow, { alpha: 0.6, y: -60 }),
    themedFrame(theme),
    themedRibbon(theme, title, { at: 'top', y: -48, size: [540, 90] }),
    container(
      { id: 'hero', at: 'top', y: 58, size: [130, 130], ...floating(6) },
      halo(200, theme.glow),
      sprite(hero, { size: full }),
      glint(60, { x: 54, y: -46 }, 2400),
    ),
    column(
      { id: 'coins', y: 40, size: [520, 'own'], gap: 0 },
      withIcon('ui/coin', 60, text('', 'amount', { id: 'coinsText', fontSize: 58 }), { size: ['own', 72], fit: 1 }),
      text(line, 'body', { size: ['100%', 34], fontSize: 24 }),
    ),
    captionButton('okBtn', 'snakes_collect', { at: 'bottom', y: -26, size: [280, 84] }),
  );

/**
 * Has no text to be filled in at showing, since it tells of no amount. The line wraps within 86%
 * of the width, about 480 of 560, so longer translations take more rows.
 */
const note = (line: string, hero: string) =>
  container(
    { size: [560, 340], fit: 0.92, states: arriving('hero', 'lineTxt', 'okBtn') },
    themedFrame(jungle),
    container({ id: 'hero', at: 'top', y: -76, size: [150, 150], ...floating(6) }, sprite(hero, { size: full })),
    text(line, 'body', { id: 'lineTxt', y: 4, size: ['86%', 110], wrap: true, fontSize: 27 }),
    captionButton('okBtn', 'snakes_ok', { at: 'bottom', y: -26, size: [240, 78] }),
  );

/**
 * Needs two values when shown: the number of spins for spinAmountText and the bet they are played
 * with for totalBetText. The story opens it with 5 and 20,000.
 */
const freeSpins = container(
  { size: [580, 452], fit: 0.92, y: 30, states: { ...arriving('ribbon', 'spins', 'okBtn') } },
  themedFrame(golden, rays(800, '#ffffff', { alpha: 0.4 })),
  themedRibbon(jungle, 'snakes_freeSpins', { at: 'top', y: -48, size: [540, 90] }),
  text('', 'shout', { id: 'spinAmountText', at: 'top', y: 58, size: [300, 130], fontSize: 118 }),
  column(
    { id: 'spins', y: 44, size: [500, 'own'], gap: 2 },
    text('snakes_freeSpinsLine', 'body-dark', { size: ['100%', 62], wrap: true, fontSize: 24 }),
    withIcon('ui/coin', 34, text('', 'label', { id: 'totalBetText', fontSize: 30 }), { size: ['own', 40] }),
  ),
  captionButton('okBtn', 'snakes_go', { at: 'bottom', y: -26, size: [260, 82] }),
);

/**
 * BoardCoins, for example, becomes SlotSnakesModule/popups/sceneBoardCoins@.object, and the tests
 * find its button by the last part of that name with #okBtn after it.
 */
const popup = (name: string, root: SourceNode) => scene(`SlotSnakesModule/popups/scene${name}@.object`, root);
/**
 * Popups from the same builder differ only in texts, picture and colours. The one for finished
 * free spins copies the jungle theme and replaces light and dark, so accent and glow stay the
 * same. InterruptedCoins and InterruptedOld share their line but not their picture; the test of
 * the older flow expects the latter when there is nothing to pay.
 */
export default [
  scene('SlotSnakesModule/game_0/sceneBoard.object', board),
  scene('SlotSnakesModule/game_0/items/sceneQuestionMark.object', mark),
  scene('SlotSnakesModule/game_0/items/sceneMoneyBag.object', bag),
  popup('BoardCoins', reward(jungle, 'snakes_board', 'snakes_boardLine', 'SlotSnakesModule/bag')),
  popup('BoxQmCoins', reward(jungle, 'snakes_box', 'snakes_boxLine', 'SlotSnakesModule/box')),
  popup(
    'CalculatedFsCoins',
    reward({ ...jungle, light: '#f0a81c', dark: '#8a340c' }, 'snakes_spinsOver', 'snakes_spinsOverLine', 'SlotSnakesModule/bag'),
  ),
  popup('CalculatedCoins', reward(jungle, 'snakes_shared', 'snakes_sharedLine', 'SlotSnakesModule/box')),
  popup('InterruptedFs', note('snakes_interruptedFs', 'SlotSnakesModule/bag')),
  popup('InterruptedCoins', note('snakes_interrupted', 'SlotSnakesModule/bag')),
  popup('InterruptedOld', note('snakes_interrupted', 'SlotSnakesModule/snake-head')),
  popup('FreeSpins', freeSpins),
  popup('FreeSpinsInProgress', note('snakes_inProgress', 'SlotSnakesModule/dice')),
];
