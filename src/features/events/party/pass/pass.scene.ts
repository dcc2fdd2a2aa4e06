/*
 * Describes the pass as a table laid on its side, once for the party's own screen and once,
 * smaller, for the panel in the machine. Head and item are columns of the same height with the
 * premium track on top, the milestone between and the free track at the bottom, so they line up
 * when set side by side. The prize tiles are scenes of their own, apart from the item, which has
 * only empty holders for them.
 */
import { button, container, full, holder, looks, scene, type SourceNode, sprite, text } from '../../../../engine/scenes/source.ts';
import { showingOnly } from '../../../../framework/look/controls.ts';
import { card, golden, type Theme } from '../../../../framework/look/theme.ts';
import { rail, rewardTile, tick } from '../../../../framework/look/tiles.ts';
import { disco, neon, velvet } from '../theme.ts';

/** Number and way of a milestone. */
const stop = (width: number, look: object): SourceNode =>
  container(
    { size: ['100%', 46], ...look },
    rail(disco, 'before', { at: 'left' }),
    rail(disco, 'after', { at: 'right' }),
    looks({ id: 'milestone', size: [width, 40] }, { ahead: card(disco, { edge: 'gold' }), reached: card(golden, { edge: 'gold' }) }),
    text('', 'label-small', { id: 'milestoneTxt', size: [width - 10, 34], fontSize: 23 }),
  );

/**
 * Height and item width on the large screen. Two labels or buttons of 150 with their margin of 4
 * take 308 of the 414, which leaves 106 for the milestone of 46.
 */
const [tall, wide] = [414, 148];
const label = (key: string, icon: string, theme: Theme, look: object): SourceNode =>
  container(
    { size: [112, 150], ...look },
    card(theme, { edge: 'gold' }),
    sprite(icon, { at: 'top', y: 20, size: [74, 74] }),
    text(key, 'label', { at: 'bottom', y: -13, size: ['80%', 36], fontSize: 23 }),
  );

/**
 * Two buttons of 78 leave 38 of the 194, so the item below lowers its milestone row from 46 to 36.
 * `upright` narrows tile and button alike; change both sizes together with those of the item.
 */
const [panelTall, small, upright] = [194, { size: [152, 78] }, { size: [136, 78] }] as const;
/** A prize of the machine's panel: too small for the kit's tile, with the same parts. */
const smallTile = (theme: Theme): SourceNode =>
  container(
    {
      id: 'rewardTile',
      ...small,
      upright,
      state: 'plain',
      states: showingOnly({ plain: [], ready: ['rewardReady'], taken: ['rewardTaken'], locked: ['rewardLock'] }),
    },
    card(theme),
    card(golden, { id: 'rewardReady', edge: 'gold' }),
    holder('rewardIcon', { at: 'top', y: 3, size: [50, 46] }),
    text('', 'label-small', { id: 'rewardTxt', at: 'bottom', y: -4, size: ['80%', 30], fontSize: 27 }),
    tick(34, { id: 'rewardTaken' }),
    sprite('ui/lock', { id: 'rewardLock', at: 'top right', x: 4, y: 0, size: [28, 28] }),
  );

/**
 * `tap('premium', …)` gives a button `premiumBtn` around a holder `premium` that fills it, so the
 * two are found under separate ids.
 */
const tap = (id: string, look: object) => button(`${id}Btn`, { ...look }, holder(id, { size: full }));

/**
 * Both sets use the same ids for the same parts. The number given to `stop` must stay above 10,
 * which it takes off for the text: 84 leaves 74, and 12 in the panel's head only 2.
 */
export default [
  scene(
    'VuzuRorOvaze/Pass/scenePassHead.object',
    container(
      { size: [124, tall] },
      label('party_pass', 'VuzuRorOvaze/pass', velvet, { at: 'top', y: 4 }),
      stop(20, {}),
      label('party_free', 'ui/gift', neon, { at: 'bottom', y: -4 }),
    ),
  ),
  scene(
    'VuzuRorOvaze/Pass/scenePassItem.object',
    container(
      { size: [wide, tall] },
      tap('premium', { at: 'top', y: 4, size: [132, 150] }),
      stop(84, {}),
      tap('free', { at: 'bottom', y: -4, size: [132, 150] }),
    ),
  ),
  scene('VuzuRorOvaze/Pass/scenePremiumReward.object', rewardTile(velvet, { size: [132, 150] })),
  scene('VuzuRorOvaze/Pass/sceneFreeReward.object', rewardTile(neon, { size: [132, 150] })),

  // In the machine
  scene(
    'VuzuRorOvaze/BottomPanel/Pass/scenePassHead.object',
    container(
      { size: [66, panelTall] },
      sprite('VuzuRorOvaze/pass', { at: 'top', y: 10, size: [54, 54] }),
      stop(12, {}),
      sprite('ui/gift', { at: 'bottom', y: -12, size: [50, 50] }),
    ),
  ),
  scene(
    'VuzuRorOvaze/BottomPanel/Pass/scenePassItem.object',
    container(
      { size: [164, panelTall], upright: { size: [146, panelTall] } },
      tap('premium', { at: 'top', ...small, upright }),
      stop(62, { size: ['100%', 36] }),
      tap('free', { at: 'bottom', ...small, upright }),
    ),
  ),
  scene('VuzuRorOvaze/BottomPanel/Pass/scenePremiumReward.object', smallTile(velvet)),
  scene('VuzuRorOvaze/BottomPanel/Pass/sceneFreeReward.object', smallTile(neon)),
];
