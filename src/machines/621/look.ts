import {
  button,
  container,
  forever,
  full,
  holder,
  on,
  par,
  row,
  sound,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { roundButton } from '../../framework/look/buttons.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { arriving } from '../../framework/look/popups.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { greysOut, likeSymbol, type Look, onlyWithRoom, small, spark } from '../../machine/look/parts.ts';
import { hint, mainButton, present, ribbon, wonFreeSpins } from '../../machine/look/popups.ts';
import { range } from '../../runtime/numbers.ts';
import { itemsAPage, lastPage, type RewardType } from './album.ts';
import { albumButton, coinScene } from './collectible-coins.ts';
import { fsCounterPopupPath, mostOnScatter, revealIconsPath } from './counting.ts';
import { stickyWildPopupPath } from './machine.ts';
import { albumScene, nibbetsOn, pageUnlockedScene, rewardStates, scrollStates } from './scrapbook.ts';

const openAlbumButton = (theme: string): SourceNode =>
  button(
    albumButton,
    {
      size: [168, 150],
      narrow: small,
      upright: { size: [236, 112] },
      states: [
        { open: on('full', to({ alpha: 0 })), full: on('full', to({ alpha: 1 }, 200)) },
        greysOut('#b0a4bc'),
        { grow: [sound('coin', 0.7), par(on('book', to({ scale: [1.2, 1] }, 300, 'spring')), flare(360))] },
      ],
    },
    sprite(`${theme}/panel`, { size: full }),
    flash('#ffe08a'),
    sprite(`${theme}/book`, { id: 'book', y: -26, size: [92, 92], narrow: { y: -18, scale: 0.7 }, upright: { x: -62, y: 0, scale: 1 } }),
    row(
      { at: 'bottom', y: -38, gap: 4, size: ['own', 34], narrow: { y: -4, scale: 0.82 }, upright: { x: 48, y: -40, scale: 1.2 } },
      sprite(`${theme}/acorn`, { size: [32, 32] }),
      text('0', 'amount', { id: 'balance', fontSize: 27 }),
    ),
    text('machine_scrapbook', 'caption', { at: 'bottom', y: -11, size: [146, 24], fontSize: 19, ...onlyWithRoom }),
    container(
      { id: 'full', at: 'top right', x: 4, y: -6, size: [62, 28], alpha: 0 },
      sprite('ui/meter-red', { size: full }),
      text('machine_purse_full', 'label', { size: full, fontSize: 18 }),
    ),
  );

// --- the book ---

const place = (i: number) => ({ x: (i - 2) * 206, y: 6 });
const placeUpright = (i: number) => (i < 3 ? { x: (i - 1) * 206, y: -134 } : { x: (i - 3.5) * 206, y: 152 });

const pictures: Readonly<Record<RewardType, string>> = { Coins: 'ui/coins-3', FreeSpins: 'symbols/621-scatter', Multiplier: 'ui/star' };

/** A card with its back to the player, until they buy it. */
function item(theme: string, i: number, isLocked: boolean): SourceNode {
  const open = (type: RewardType) => [
    visible('back', false),
    on('front', to({ visible: true, scale: 1 })),
    on('reward', to({ picture: pictures[type] })),
  ];
  const win = (type: RewardType) => [
    on('back', to({ scaleX: 0 }, 160, 'in')),
    open(type),
    sound(type === 'Coins' ? 'coins' : 'win-3'),
    par(on('front', to({ scaleX: [0, 1] }, 260, 'spring')), flare(700), burst(130, 700)),
  ];
  const closed = [visible('front', false), on('back', to({ visible: true, scale: 1 }))];
  const states: States = {
    noReward: [closed, visible('price'), visible('free', false)],
    free: [closed, visible('price', false), visible('free')],
    ...Object.fromEntries(
      Object.entries(rewardStates).flatMap(([type, [won, lies]]) => [
        [won, win(type as RewardType)],
        [lies, open(type as RewardType)],
      ]),
    ),
  };
  const children = [
    flash('#fff0a8'),
    container(
      { id: 'back' },
      sprite(`${theme}/card-back`, { size: full }),
      isLocked && [sprite('kit/disc', { y: -26, size: [122, 122], tint: '#5a3498' }), sprite('ui/lock', { y: -28, size: [92, 92] })],
      row(
        { id: 'price', at: 'bottom', y: -28, gap: 4, size: ['own', 40] },
        sprite(`${theme}/acorn`, { size: [36, 36] }),
        text('', 'amount', { id: 'priceTxt', fontSize: 34 }),
      ),
      text('machine_free', 'shout', { id: 'free', at: 'bottom', y: -24, size: [150, 48], fontSize: 42, hidden: true }),
    ),
    container(
      { id: 'front', hidden: true },
      sprite(`${theme}/card`, { size: full }),
      halo(190, '#fff6b8', { y: -24, alpha: 0.7 }),
      sprite(pictures.Coins, { id: 'reward', y: -26, size: [130, 112] }),
      text('', 'amount', { id: 'coinsRewardTxt', at: 'bottom', y: -16, size: [168, 52], fontSize: 44 }),
    ),
    sparks,
    container(
      {
        id: 'item_tooltip',
        y: -30, // on its card, above the price
        size: [186, 104],
        hidden: true,
        states: {
          show: [to({ visible: true }), to({ alpha: [0, 1], scale: [0.6, 1] }, 220, 'spring')],
          hide: [to({ alpha: 0 }, 160), to({ visible: false })],
        },
      },
      sprite('ui/panel-purple', { size: full }),
      text('machine_more_acorns', 'body', { size: full, margin: [10, 6, 10, 10], wrap: true, fontSize: 22 }),
    ),
  ];
  const look = { size: [186, 248], ...place(i), scale: 1.06, upright: placeUpright(i), states } as const;
  return isLocked ? container({ id: `item_${i + 1}`, tint: '#b8a8c8', ...look }, children) : button(`item_${i + 1}`, look, children);
}

const scroll = (theme: string, id: string, isLocked: boolean): SourceNode => {
  const { left, right, fromLeft, fromRight, still } = scrollStates[isLocked ? 'locked' : 'open'];
  const go = (x: number) => [sound('reel-stop-1', 0.5), par(to({ x }, 260, 'in'), to({ alpha: 0 }, 260, 'in')), to({ visible: false })];
  const come = (x: number) => [to({ visible: true }), par(to({ x: [x, 0] }, 320), to({ alpha: [0, 1] }, 260))];
  return container(
    {
      id,
      hidden: true,
      states: {
        default: to({ visible: false }),
        [left]: go(-700),
        [right]: go(700),
        [fromLeft]: come(-700),
        [fromRight]: come(700),
        [still]: to({ visible: true, x: 0, alpha: 1 }),
      },
    },
    range(itemsAPage).map((i) => item(theme, i, isLocked)),
  );
};

/** From one card to another, as they lie on either shape of screen. */
const flights: SourceNode[] = range(itemsAPage).flatMap((from) =>
  range(itemsAPage)
    .filter((other) => other !== from)
    .map((other) => {
      const way = (at: typeof place) => to({ x: [at(from).x, at(other).x], y: [at(from).y, at(other).y] }, 480);
      return container(
        {
          id: `fly${from}_to_${other}`,
          hidden: true,
          states: { fly: [to({ visible: true }), par(on('lying', way(place)), on('upright', way(placeUpright))), to({ visible: false })] },
        },
        container({ id: 'lying', size: [90, 90], upright: { gone: true } }, spark('#ffd84a', sprite('ui/star', { size: [66, 66] }))),
        container(
          { id: 'upright', size: [90, 90], gone: true, upright: { gone: false } },
          spark('#ffd84a', sprite('ui/star', { size: [66, 66] })),
        ),
      );
    }),
);

const nibbets = (theme: string) => range(lastPage).map((i) => `${theme}/nibbet-${i + 1}`);
const nibbetStates = (theme: string): States =>
  Object.fromEntries(
    nibbets(theme).flatMap((picture, i) =>
      [false, true].map((locked) => [
        nibbetsOn({ pageNumber: i + 1, locked }),
        [0, 1, 2].map((who) => on(`nibbet_${who}`, to({ picture, tint: locked ? '#9c84d0' : '#ffffff' }))),
      ]),
    ),
  );
const nibbetGroup = (theme: string, size: number): SourceNode[] =>
  [0, 1, 2].map((who) =>
    sprite(nibbets(theme)[0]!, {
      id: `nibbet_${who}`,
      x: (who - 1) * 0.7 * size,
      y: who === 1 ? -0.16 * size : 0,
      size: [size, size],
      states: { bob: [wait(who * 170), forever(to({ angle: 6 }, 420), to({ angle: -6 }, 420))] },
      state: 'bob',
    }),
  );

const album = (theme: string): SourceNode =>
  container(
    { size: [1180, 560], fit: 0.95, upright: { size: [690, 900] }, states: arriving('ribbon', 'content') },
    sprite(`${theme}/popup`, { size: full }),
    container(
      { id: 'content' },
      holder('swipeZone', { margin: [20, 60, 20, 60] }),
      sprite(`${theme}/page`, { y: 6, size: [1082, 316], upright: { y: 10, size: [652, 600] } }),
      scroll(theme, 'itemsScroll', false),
      scroll(theme, 'lockedItemsScroll', true),
      container({ id: 'multiplierFlySound', size: [0, 0], states: { fly: sound('scatter-3') } }),
      flights,
      container(
        {
          id: 'topPanel',
          at: 'top',
          y: 66,
          size: ['100%', 40],
          states: {
            open: [visible('hint'), visible('lockedHint', false)],
            locked: [visible('hint', false), visible('lockedHint')],
          },
        },
        text('machine_scrapbook_hint', 'body', { id: 'hint', size: [700, 40], fontSize: 30, upright: { size: [620, 40], y: 44 } }),
        text('machine_scrapbook_locked', 'body', {
          id: 'lockedHint',
          size: [700, 40],
          fontSize: 30,
          hidden: true,
          upright: { size: [620, 40], y: 44 },
        }),
      ),
      row(
        { at: 'top right', x: -92, y: 58, gap: 6, size: ['own', 46], upright: { at: 'top', x: 0, y: 52 } },
        sprite(`${theme}/acorn`, { size: [44, 44] }),
        text('', 'amount', { id: 'balanceTxt', fontSize: 36 }),
      ),
      container(
        {
          id: 'nibbets',
          at: 'bottom left',
          x: 70,
          y: 10,
          size: [250, 110],
          upright: { x: 12, y: -4, scale: 0.86 },
          states: {
            outro: par(to({ y: 110 }, 220, 'in'), to({ alpha: 0 }, 220)),
            intro: par(to({ y: [110, 0] }, 320, 'spring'), to({ alpha: 1 }, 120)),
          },
        },
        container({ id: 'nibbetsMode', states: nibbetStates(theme) }, nibbetGroup(theme, 104)),
      ),
      row(
        { at: 'bottom', y: -24, gap: 12, size: ['own', 'own'], upright: { x: 90 } },
        range(lastPage).map((i) =>
          button(
            `page_${i + 1}`,
            {
              size: [64, 64],
              states: {
                active: on('tab', to({ tint: '#ffffff', scale: 1.18 }, 200)),
                default: on('tab', to({ tint: '#a890b8', scale: 1 }, 200)),
              },
            },
            container({ id: 'tab' }, sprite('ui/round-purple', { size: full }), text(String(i + 1), 'label', { size: full, fontSize: 32 })),
          ),
        ),
      ),
      roundButton('leftArrow', 'arrow-left', { at: 'left', x: -14, size: 76 }),
      roundButton('rightArrow', 'arrow-right', { at: 'right', x: 14, size: 76 }),
      roundButton('info', 'info', { at: 'bottom right', x: -30, y: -22, size: 66 }),
      container(
        {
          id: 'infoTip',
          at: 'bottom right',
          x: -30,
          y: -100,
          size: [430, 150],
          hidden: true,
          states: {
            show: [to({ visible: true }), to({ alpha: [0, 1], scale: [0.6, 1] }, 240, 'spring')],
            hide: [to({ alpha: 0 }, 180), to({ visible: false })],
          },
        },
        sprite('ui/panel-purple', { size: full }),
        text('machine_rule_collectibleCoins', 'body', { size: full, margin: [18, 12, 18, 16], wrap: true, fontSize: 20 }),
      ),
    ),
    ribbon('machine_scrapbook'),
    roundButton('btn_close', 'close', { at: 'top right', x: 20, y: -22, size: 78 }),
  );

/** The lid of a mushroom opens, and a number flies out. */
const reveal = (theme: string): SourceNode =>
  container(
    {
      ...likeSymbol,
      states: { draw: [sound('scatter-2'), par(to({ scale: [1.5, 1] }, 320, 'spring'), flare(500), burst(110)), wait(260)] },
    },
    flash('#ffc0f0'),
    sprite(`symbols/${theme}-scatter`, { size: [138, 138] }),
    text('', 'shout', {
      id: 'number',
      size: [130, 90],
      fontSize: 84,
      states: Object.fromEntries(range(mostOnScatter).map((i) => [String(i + 1), to({ scale: [0.2, 1] }, 360, 'spring')])),
    }),
    sparks,
  );

export const look: Look = (theme) => ({
  around: {
    left: openAlbumButton(theme),
    lights: { freeSpins_1: ['#4ab060', '#58c820'] },
  },
  scenes: {
    [albumScene]: album(theme),
    [pageUnlockedScene]: present(
      theme,
      'machine_page_unlocked',
      mainButton('btn_start', {}, 'machine_turn_page'),
      rays(460, '#fff0a8', { alpha: 0.5 }),
      container({ id: 'nibbets', y: -24, states: nibbetStates(theme) }, nibbetGroup(theme, 170)),
      hint('machine_page_unlocked_hint'),
    ),
    [coinScene]: spark(
      '#ffd84a',
      sprite(`${theme}/acorn`, { size: [70, 70] }),
      text('', 'label', { id: 'value', y: 30, size: [80, 36], fontSize: 32 }),
    ),
    [revealIconsPath]: reveal(theme),
    [fsCounterPopupPath]: wonFreeSpins(theme, 'machine_all_counted', 'machine_free_spins', hint('machine_sticky_hint')),
    [stickyWildPopupPath]: wonFreeSpins(
      theme,
      'machine_from_scrapbook',
      'machine_free_spins',
      row(
        { at: 'bottom', y: -26, gap: 8, size: ['own', 40] },
        text('', 'amount', { id: 'txt_wilds', fontSize: 32 }),
        sprite('symbols/wild', { size: [44, 44] }),
        text('machine_wilds_stay', 'body', { fontSize: 24 }),
      ),
    ),
  },
});
