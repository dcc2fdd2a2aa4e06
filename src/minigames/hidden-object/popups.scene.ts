import {
  type Child,
  column,
  container,
  forever,
  full,
  holder,
  type Look,
  on,
  par,
  progress,
  raise,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  type Step,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { themedRibbon } from '../../framework/look/arena.ts';
import { captionButton, closeButton, mark } from '../../framework/look/buttons.ts';
import { confetti } from '../../framework/look/particles.ts';
import { cover, floating, glint, halo, rays, withIcon } from '../../framework/look/parts.ts';
import { arriving } from '../../framework/look/popups.ts';
import { well } from '../../framework/look/theme.ts';
import { study } from './theme.ts';

/** Planks from the study, with something of it that reaches over the edge. */
const onPlanks = (size: readonly [number, number], title: string, look: Look, ...children: Child[]): SourceNode =>
  container(
    { size, fit: 0.92, y: 24, states: arriving('ribbon', 'content'), ...look },
    sprite('HO/planks', { size: full }),
    themedRibbon(study, title, { at: 'top', y: -44, size: [Math.min(size[0] - 60, 580), 88] }),
    children,
  );

const prizes = (look: Look): SourceNode => row({ id: 'storyReward', size: ['own', 92], gap: 14, ...look });
const prize = container(
  { size: [96, 92] },
  holder('rewardIcon', { at: 'top', size: [66, 66] }),
  text('', 'label-small', { id: 'rewardTxt', at: 'bottom', size: ['100%', 26], fontSize: 22 }),
);

// --- how it is played ---------------------------------------------------------------------------------------------

/** On a ground of its own: the seams of the planks would run through the words. */
const rule = (picture: string, words: string): SourceNode =>
  container(
    { size: [600, 76] },
    well({}),
    row(
      { size: [560, 76], gap: 18 },
      sprite(picture, { size: [66, 66], stretch: 'fit' }),
      text(words, 'body', { size: [470, 68], wrap: true, align: 'left', fontSize: 24 }),
    ),
  );
const cards = (state: string): Step[] => ['ace', 'golden', 'standart'].map((name) => visible(`card-${name}`, name === state));
const cardOf = (name: string, tint: string): SourceNode =>
  container({ id: `card-${name}`, hidden: true }, halo(130, tint), sprite('ui/cards', { size: [82, 82] }), glint(44, { x: 26, y: -26 }));
const info = onPlanks(
  [680, 564],
  'hiddenObject_title',
  {},
  column(
    { id: 'content', at: 'top', y: 74, size: ['own', 'own'], gap: 8 },
    rule('HO/reels', 'hiddenObject_ruleCollect'),
    rule('HO/lens', 'hiddenObject_ruleFind'),
    rule('HO/bulb', 'hiddenObject_ruleHint'),
  ),
  container(
    { id: 'hero', at: 'bottom', y: -114, size: [600, 106] },
    well({}),
    container(
      {
        id: 'cardType',
        at: 'left',
        x: 14,
        size: [92, 92],
        states: { ace: cards('ace'), golden: cards('golden'), standart: cards('standart') },
      },
      cardOf('ace', '#ff9ae0'),
      cardOf('golden', '#ffd84a'),
      cardOf('standart', '#a8d8ff'),
    ),
    text('hiddenObject_ruleStory', 'body', { at: 'left', x: 112, size: [264, 92], wrap: true, align: 'left', fontSize: 22 }),
    prizes({ at: 'right', x: -14 }),
  ),
  captionButton('okBtn', 'popups_btnName_Ok', { at: 'bottom', y: -22, size: [230, 72] }),
  closeButton(),
);

// --- the set ------------------------------------------------------------------------------------------------------

const setItem = container(
  {
    id: 'setItem',
    size: [132, 128],
    state: 'missing',
    states: {
      missing: [on('setItemIcon', to({ tint: '#2a1420', alpha: 0.55 })), visible('setItemMark', false)],
      collected: [on('setItemIcon', to({ tint: '#ffffff', alpha: 1 })), visible('setItemMark', false)],
      found: [on('setItemIcon', to({ tint: '#ffffff', alpha: 1 })), visible('setItemMark')],
    },
  },
  well({}),
  sprite('HO/MainScreen/thing-teapot', { id: 'setItemIcon', at: 'top', y: 8, size: [84, 84], stretch: 'fit' }),
  text('', 'label-small', { id: 'setItemTxt', at: 'bottom', y: -5, size: ['88%', 28], fontSize: 22 }),
  container(
    { id: 'setItemMark', at: 'top right', x: 4, y: -4, size: [38, 38], hidden: true },
    sprite('kit/medal-green', { size: full }),
    mark('check', 24),
  ),
);
const items = onPlanks(
  [760, 470],
  'hiddenObject_set',
  { upright: { size: [700, 440] } },
  container(
    { id: 'content', at: 'top', y: 58, size: [716, 280], fit: 0.96, upright: { y: 64, fit: 0.9 } },
    sprite('kit/card', { size: full, margin: [0, 0, 0, -8], tint: '#c08450' }), // the seams of the planks would run through the words
    column({ id: 'items', columns: 5, gap: 8, size: ['own', 'own'] }),
  ),
  captionButton('okBtn', 'popups_btnName_Ok', { at: 'bottom', y: -20, size: [230, 74] }),
  closeButton(),
);

// --- what a round has brought -------------------------------------------------------------------------------------

const line = (icon: string, words: string, id: string): SourceNode =>
  container(
    { size: [470, 58] },
    sprite(icon, { at: 'left', x: 8, size: [50, 50], stretch: 'fit' }),
    text(words, 'label', { at: 'left', x: 70, size: [200, 50], align: 'left', fontSize: 27 }),
    text('0', 'number', { id, at: 'right', x: -10, size: [190, 50], align: 'right', fontSize: 33 }),
  );
/** A great moment: the glass, and no box round it. */
const reward = container(
  {
    states: {
      show: [
        sound('popup-open'),
        par(
          to({ alpha: [0, 1] }, 160),
          on('hero', to({ scale: [2, 1] }, 420, 'spring')),
          on('content', to({ scale: [0.6, 1] }, 460, 'spring')),
        ),
      ],
      hide: to({ alpha: 0 }, 160, 'in'),
    },
  },
  cover('#2a1020'),
  rays(1700, '#ffd27a', { alpha: 0.5 }),
  halo(1000, '#ffb45c', { alpha: 0.7 }),
  confetti({ at: 'top', y: 190 }),
  container(
    { size: [680, 640], fit: 0.96, upright: { size: [680, 930], scale: 1.2 } },
    container(
      { id: 'hero', at: 'top', y: -14, size: [210, 210], ...floating(6), upright: { scale: 2 } },
      halo(320, '#fff0b0'),
      sprite('HO/lens', { size: full }),
      glint(90, { x: 54, y: -64 }, 1900),
    ),
    text('hiddenObject_found', 'shout', { at: 'top', y: 178, size: [660, 104], fontSize: 84, upright: { y: 418, size: [560, 104] } }),
    text('', 'label', { id: 'itemsTxt', at: 'top', y: 276, size: [600, 40], fontSize: 29, upright: { y: 520 } }),
    column(
      { id: 'content', at: 'top', y: 322, size: ['own', 'own'], gap: 4, upright: { y: 572 } },
      container(
        { size: [500, 126] },
        sprite('HO/planks', { size: full }),
        column(
          { size: ['own', 'own'], gap: 0 },
          line('ui/coin', 'hiddenObject_prize', 'basePrizeTxt'),
          line('ui/clock', 'hiddenObject_timeBonus', 'timeBonusTxt'),
        ),
      ),
      withIcon('ui/coin', 58, text('0', 'amount', { id: 'totalTxt', size: ['own', 70], fontSize: 60 }), { size: ['own', 72] }),
    ),
    captionButton('takeBtn', 'hiddenObject_collect', { at: 'bottom', size: [290, 90] }),
  ),
);

// --- the story ----------------------------------------------------------------------------------------------------

const captions = ['goOn', 'watch', 'closeCase'];
const story = onPlanks(
  [700, 560],
  'hiddenObject_story',
  {
    states: [
      arriving('ribbon', 'hero', 'content'),
      { progress: visible('solved', false), allItemsFound: [visible('solved'), sound('HO/stamp')] },
    ],
    id: 'popups',
  },
  container(
    { id: 'hero', at: 'top', y: 46, size: [190, 190] },
    halo(300, '#ffd890', { alpha: 0.7 }),
    container(
      {
        id: 'caseFile',
        size: full,
        states: {
          open: [],
          closed: [
            to({ scaleY: 0.86 }, 160, 'in'),
            sound('HO/stamp'),
            par(to({ scaleY: 1 }, 320, 'spring'), on('seal', to({ visible: true }), to({ scale: [2.4, 1] }, 320, 'spring'))),
            wait(500),
          ],
        },
      },
      sprite('HO/case-file', { size: full, ...floating(4) }),
      container(
        { id: 'seal', x: 46, y: 46, size: [110, 110], angle: -14, hidden: true },
        sprite('ui/burst-red', { size: full }),
        mark('check', 56),
      ),
    ),
    container(
      {
        id: 'newIndication',
        size: full,
        hidden: true,
        states: {
          show: [
            to({ visible: true }),
            forever(
              on(
                'flyingLens',
                par(to({ y: [-30, 60] }, 380, 'in'), to({ scale: [1.1, 0.3] }, 380, 'in'), to({ alpha: [1, 0.2] }, 380, 'in')),
              ),
              raise('FinishNewIndicationAnimation'),
              wait(180),
            ),
          ],
          hide: to({ visible: false }),
        },
      },
      sprite('HO/lens', { id: 'flyingLens', y: -30, size: [90, 90] }),
    ),
  ),
  column(
    { id: 'content', at: 'top', y: 242, size: ['own', 'own'], gap: 6 },
    text('', 'label', { id: 'cycleTxt', size: [560, 34], fontSize: 27 }),
    container(
      { size: [540, 40] },
      sprite('ui/progress-track', { size: full }),
      progress('storyBar', 'ui/progress-gold', { size: full, margin: 3 }),
      text('', 'number', { id: 'collectedItemsTxt', size: full, fontSize: 28 }),
    ),
    prizes({}),
  ),
  container(
    { id: 'solved', at: 'top right', x: -26, y: 96, size: [230, 78], angle: 9, hidden: true },
    text('hiddenObject_solved', 'title', { size: full, fontSize: 50, tint: '#ff8a7a' }),
  ),
  container(
    {
      id: 'buttonText',
      at: 'bottom',
      y: -26,
      size: [300, 80],
      states: Object.fromEntries(captions.map((name) => [name, captions.map((other) => visible(`caption-${other}`, name === other))])),
    },
    captionButton('closeCaseBtn', '', { size: full }),
    captions.map((name) =>
      text(`hiddenObject_${name}`, 'button', { id: `caption-${name}`, size: ['88%', '80%'], y: -4, fontSize: 36, hidden: true }),
    ),
  ),
);

// --- time is up ---------------------------------------------------------------------------------------------------

const timeIsUp = onPlanks(
  [580, 424],
  'hiddenObject_timeUp',
  {},
  container(
    {
      id: 'hero',
      at: 'top',
      y: 48,
      size: [130, 130],
      states: {
        rings: forever(to({ angle: 9 }, 70), to({ angle: -9 }, 70), to({ angle: 9 }, 70), to({ angle: 0 }, 200, 'spring'), wait(1100)),
      },
      state: 'rings',
    },
    halo(210, '#ff9a7a', { alpha: 0.7 }),
    sprite('ui/clock', { size: full }),
  ),
  container(
    { id: 'content', at: 'top', y: 184, size: [530, 112] },
    well({}),
    column(
      { size: ['own', 'own'], gap: 2 },
      text('', 'label', { id: 'foundTxt', size: [510, 38], fontSize: 29 }),
      text('hiddenObject_timeUpLine', 'body', { size: [500, 60], wrap: true, fontSize: 23 }),
    ),
  ),
  row(
    { at: 'bottom', y: -22, size: ['own', 78], gap: 18 },
    captionButton('okBtn', 'popups_btnName_Ok', { colour: 'blue', size: [180, 76] }),
    captionButton('moreTimeBtn', '', { size: [280, 78], textId: 'moreTimeTxt', fontSize: 30 }),
  ),
);

export default [
  scene('HO/Popup/sceneStoryReward.object', prize),
  scene('HO/Popup/Info/scenePopupInfo.object', info),
  scene('HO/Popup/sceneSetItem.object', setItem),
  scene('HO/Popup/Items/scenePopupItems.object', items),
  scene('HO/Popup/RoundReward/sceneRoundReward.object', reward),
  scene('HO/Popup/CompletePopups/sceneCompletePopups.object', story),
  scene('HO/Popup/TimeIsUp/sceneTimeIsUp.object', timeIsUp),
];
