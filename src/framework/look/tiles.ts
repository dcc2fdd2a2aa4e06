/** Rewards, missions, milestones and ranks. Each is the root of a scene for `rows`; `../views/kit-views.ts` fills it. */

import {
  button,
  type Child,
  column,
  container,
  fill,
  forever,
  full,
  holder,
  list,
  type Look,
  looks,
  on,
  progress,
  row,
  type SourceNode,
  sprite,
  text,
  to,
} from '../../engine/scenes/source.ts';
import { captionButton, mark } from './buttons.ts';
import { showingOnly } from './controls.ts';
import { asTyped, fadingList, glint, halo, progressBar, sideBar, withIcon } from './parts.ts';
import { card, golden, ownGolden, type Theme, well } from './theme.ts';

/** The green disc with a tick. */
export const tick = (size: number, look: Look = {}): SourceNode =>
  container({ size: [size, size], ...look }, sprite('kit/medal-green', { size: full }), mark('check', size * 0.66));

/**
 * A round picture in a gold ring, such as a player's face. Code fills the holder with this id, or with `showPerson` of
 * `../views/people.ts` all of it: an initial for a picture that is missing, a second ring, the green dot of those who play.
 */
export const portrait = (id: string, size: number, look: Look = {}): SourceNode =>
  container(
    { size: [size, size], ...look },
    sprite('kit/disc', { id: `${id}Frame`, size: full, margin: -size * 0.08, hidden: true }),
    sprite('kit/disc', { id: `${id}Mask`, size: full, margin: 2, tint: '#2b0a3d' }),
    holder(
      id,
      { mask: `${id}Mask` },
      sprite('ui/avatar', { id: `${id}None`, size: full, margin: -size * 0.04 }),
      text('', 'label', { id: `${id}Txt`, size: full, margin: size * 0.2, fontSize: Math.round(size * 0.5) }),
    ),
    sprite('kit/ring', { size: full }),
    container(
      { id: `${id}Online`, at: 'bottom right', size: [size * 0.3, size * 0.3], hidden: true },
      sprite('kit/disc', { size: full, tint: '#1a0a3a' }),
      sprite('kit/disc', { size: full, margin: size * 0.045, tint: '#5ae03c' }),
    ),
  );

interface RewardTileLook extends Omit<Look, 'size'> {
  readonly size?: readonly [number, number];
  /** Units above the picture that are free for a caption. */
  readonly head?: number;
  /** The size of its text: more for a tile that is scaled down later. */
  readonly letters?: number;
}

/** One reward: `rewardIcon` over `rewardTxt`, in the state `plain`, `ready`, `taken` or `locked`. It may have any size. */
export function rewardTile(
  theme: Theme,
  { size = [128, 140], head = 0, letters = Math.round(Math.max(22, Math.min(...size) * 0.2)), ...look }: RewardTileLook = {},
): SourceNode {
  const [width, height] = size;
  const corner = Math.max(32, width * 0.32);
  const shown = showingOnly({ plain: [], ready: ['rewardReady'], taken: ['rewardTaken'], locked: ['rewardLock'] });
  /** The amount can always be read. */
  const still = (alpha: number) => [on('rewardFace', to({ scale: 1 })), on('rewardIcon', to({ alpha }))];
  return container(
    {
      id: 'rewardTile',
      size,
      state: 'plain',
      states: {
        plain: [shown['plain']!, ...still(1)],
        ready: [shown['ready']!, ...still(1), on('rewardFace', forever(to({ scale: 1.07 }, 600), to({ scale: 1 }, 600)))],
        taken: [shown['taken']!, ...still(0.6), on('rewardTaken', to({ scale: [1.8, 1] }, 300, 'spring'))],
        locked: [shown['locked']!, ...still(0.8)],
      },
      ...look,
    },
    card(theme, { edge: 'gold' }),
    container(
      { id: 'rewardReady' },
      halo(width * 2, '#ffe46a', { alpha: 0.7 }),
      card(golden, { edge: 'gold' }),
      glint(corner * 1.3, { at: 'top right', x: 12, y: -12 }, 2400),
    ),
    container(
      { id: 'rewardFace' },
      halo(Math.min(width, height), theme.glow, { y: (head - letters) / 2, alpha: 0.7 }),
      column(
        { size: full, margin: [width * 0.1, head + height * 0.07, width * 0.1, 5 + height * 0.04] }, // also while it grows in the state `ready`
        container(
          { size: full },
          holder('rewardIcon'),
          tick(corner, { id: 'rewardTaken', at: 'bottom', x: width * 0.25 }), // clear of the text; what it was can still be seen
        ),
        text('', 'label-small', {
          id: 'rewardTxt',
          size: ['100%', `up to ${Math.max(42, letters * 1.75)}`], // two lines
          align: 'bottom',
          wrap: true,
          fontSize: letters,
        }),
      ),
    ),
    sprite('ui/lock', { id: 'rewardLock', at: 'top right', x: 9, y: -9, size: [corner, corner] }),
  );
}

/** A task with its progress and reward, in the state `active` (`goBtn`), `ready` (`collectBtn`), `done` or `locked`. */
export function missionRow(
  theme: Theme,
  { ground = well({}), ...look }: Look & { readonly ground?: Child } = {},
  ...more: Child[]
): SourceNode {
  const end: Look = { at: 'right', x: -10, size: [128, 60] };
  return container(
    {
      id: 'mission',
      size: ['100%', 108],
      state: 'active',
      states: showingOnly({ active: ['goBtn'], ready: ['collectBtn', 'missionReady'], done: ['missionDone'], locked: ['missionLock'] }),
      ...look,
    },
    ground,
    card(theme, { id: 'missionReady', edge: 'gold' }),
    halo(130, theme.glow, { at: 'left', x: -12, alpha: 0.5 }),
    holder('missionIcon', { at: 'left', x: 10, size: [78, 78] }),
    container(
      { margin: [96, 8, 254, 14] },
      text('', 'body', { id: 'missionTxt', at: 'top', size: ['100%', 54], align: 'left', wrap: true, fontSize: 22 }),
      progressBar('missionProgress', {
        at: 'bottom',
        size: ['100%', 32],
        colour: 'gold',
        caption: text('', 'label-small', { id: 'missionProgressTxt' }),
      }),
    ),
    button('rewardBtn', { at: 'right', x: -148, size: [94, 84] }, rewardTile(theme, { size: [94, 84] })),
    captionButton('goBtn', 'kit_go', { ...end, colour: 'blue' }),
    captionButton('collectBtn', 'kit_collect', { ...end, fontSize: 24 }),
    tick(60, { id: 'missionDone', at: 'right', x: -44 }),
    sprite('ui/lock', { id: 'missionLock', at: 'right', x: -42, size: [64, 64] }),
    more,
  );
}

/** The list `missions` with its scroll bar, for `missionRow`s, or others with their length; 0 measures each. */
export const missionList = (rowLength = 108): Child => [
  fadingList('missions', { size: full, margin: [8, 6, 18, 6], gap: 8, padding: 4, rowLength }),
  sideBar('missions', { x: -5 }),
];

/** The way from reward to reward; it scrolls sideways. Its rows are `milestone`s. */
export const track = (look: Look = {}): SourceNode =>
  well({ size: ['100%', 196], ...look }, list('track', { flow: 'right', margin: [12, 8, 12, 4], snap: 'edge' }));

/** Half of the way between two milestones; the neighbour has the other half. */
export const rail = (theme: Theme, id: 'before' | 'after', look: Look): SourceNode =>
  container(
    { id: `${id}Rail`, size: ['50%', 26], ...look },
    fill('#2b0a3d', { size: full, margin: [-1, 0, -1, 0] }),
    fill(theme.dark, { size: full, margin: [-1, 4, -1, 4] }),
    progress(id, 'kit/rail', { size: full, margin: [-3, 4, -1, 4] }),
  );

/** A reward above the rail of a `track`, and below it what it takes to get there. */
export function milestone(theme: Theme, look: Look = {}): SourceNode {
  const stop = (one: Theme) => card(one, { edge: 'gold' });
  return container(
    { size: [148, 184], ...look },
    rail(theme, 'before', { at: 'bottom left', y: -15 }),
    rail(theme, 'after', { at: 'bottom right', y: -15 }),
    looks({ id: 'milestone', at: 'bottom', y: -9, size: [76, 38] }, { ahead: stop(theme), reached: stop(golden) }),
    text('', 'label-small', { id: 'milestoneTxt', at: 'bottom', y: -13, size: [62, 32] }),
    button('milestoneBtn', { at: 'top', y: 8, size: [112, 116] }, rewardTile(theme, { size: [112, 116] })),
  );
}

/** The number of a place, on a medal for the first three. */
const medal = (size: number, look: Look, ...others: Child[]): SourceNode =>
  container(
    { id: 'place', size: [size, size], ...look },
    looks(
      { id: 'medal' },
      {
        none: container({}, others),
        ...Object.fromEntries(['gold', 'silver', 'bronze'].map((metal) => [metal, sprite(`kit/medal-${metal}`, { size: full })])),
      },
    ),
    text('', 'label', { id: 'numTxt', size: [size, size * 0.77], fontSize: Math.round(size * 0.56) }),
  );

/** A player in a ranking, in the state `other` or `mine`. The name has the room that no reward takes. */
export const rankRow = (theme: Theme, look: Look = {}): SourceNode =>
  container(
    { size: ['100%', 80], ...look },
    looks({ id: 'rank' }, { other: well({}), mine: card(ownGolden, { edge: 'gold' }) }),
    row(
      { size: full, margin: [14, 0, 14, 0], gap: 12 },
      medal(52, {}),
      portrait('photoPh', 62),
      container(
        { size: ['100%', 68] },
        text('', 'label', { id: 'nameTxt', at: 'top', size: ['100%', 34], align: 'left', fontSize: 25, ...asTyped }),
        text('', 'amount', { id: 'scoreTxt', at: 'bottom', size: ['100%', 34], align: 'left', fontSize: 27 }),
      ),
      container(
        { id: 'rankReward', size: [164, 48] },
        sprite('ui/field', { size: full }),
        halo(90, theme.glow, { at: 'left', x: -24, alpha: 0.5 }),
        holder('rewardIcon', { at: 'left', x: -8, size: [58, 58] }),
        text('', 'number', { id: 'rewardTxt', size: full, margin: [54, 2, 14, 4], fontSize: 26 }),
      ),
    ),
  );

/** The same player in a strip of many; their own card is `golden`. `icon`: what is counted. */
export const rankCard = (theme: Theme, icon: string, look: Look = {}, ...more: Child[]): SourceNode =>
  card(
    theme,
    { size: [140, 176], ...look, ...(theme === golden && { edge: 'gold' }) },
    portrait('photoPh', 92, { at: 'top', y: 12 }),
    medal(46, { at: 'top left', x: 5, y: 5 }, sprite('kit/disc', { size: full, tint: theme.dark }), sprite('kit/ring', { size: full })),
    text('', 'label-small', { id: 'nameTxt', at: 'top', y: 106, size: [124, 26], fontSize: 19, ...asTyped }),
    withIcon(icon, 26, text('', 'label', { id: 'scoreTxt', fontSize: 23 }), {
      id: 'score',
      at: 'bottom',
      y: -10,
      size: [124, 'own'],
      fit: 1,
    }),
    more,
  );
