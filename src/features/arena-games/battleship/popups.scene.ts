import {
  column,
  container,
  forever,
  full,
  holder,
  par,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
} from '../../../engine/scenes/source.ts';
import { themedFrame } from '../../../framework/look/arena.ts';
import { captionButton, closeButton } from '../../../framework/look/buttons.ts';
import { showingOnly, timerChip } from '../../../framework/look/controls.ts';
import { progressBar, rays, withIcon } from '../../../framework/look/parts.ts';
import { arriving } from '../../../framework/look/popups.ts';
import { card } from '../../../framework/look/theme.ts';
import { logo, pond } from './look.ts';

const rocking = { state: 'rocks', states: { rocks: forever(to({ angle: 5 }, 900), to({ angle: -5 }, 900)) } } as const;

/** What the player has found, on a leaf of light. Its hero stands above the frame. */
const win = (title: string, hero: string, isSmall = false): SourceNode => {
  const { show, hide } = arriving('hero', 'titleTxt', 'skus', 'collectBtn');
  return container(
    { states: { show: par(show!, sound('Tumblefold/captured')), hide: hide! }, fit: isSmall ? 0.6 : 0.92, size: [620, 430], y: 40 },
    rays(1000, pond.glow, { alpha: 0.5, y: -60 }),
    themedFrame(pond),
    container({ id: 'hero', at: 'top', y: -150, size: [300, 220] }, sprite(hero, { size: full, stretch: 'fit', ...rocking })),
    text(title, 'title', { id: 'titleTxt', at: 'top', y: 66, size: ['90%', 66], fontSize: 54 }),
    row({ id: 'skus', y: 34, gap: 16, fit: 0.92 }),
    captionButton('collectBtn', 'tumblefold_collect', { at: 'bottom', y: -26, size: [270, 84] }),
  );
};

const note = (line: string, hero: SourceNode, action: string): SourceNode =>
  container(
    { states: arriving('hero', 'lineTxt', 'okBtn'), size: [620, 520], fit: 0.92, y: 14 },
    themedFrame(pond),
    container({ id: 'hero', at: 'top', y: 30, size: [560, 300] }, hero),
    text(line, 'body', { id: 'lineTxt', at: 'bottom', y: -106, size: ['88%', 76], wrap: true, fontSize: 27 }),
    captionButton('okBtn', action, { at: 'bottom', y: -22, size: [300, 78] }),
    closeButton(),
  );

/** In the missions: the pond, or while there is time for it the extra prize. */
const missionItem = card(
  pond,
  { edge: 'gold' },
  sprite(logo, { at: 'left', x: 8, size: [130, 130], upright: { at: 'top left', y: 12 } }),
  column(
    { at: 'top left', x: 150, y: 10, size: [300, 134], gap: 3, upright: { size: [380, 134] } },
    text('tumblefold_title', 'label', { size: ['100%', 32], align: 'left', fontSize: 28 }),
    timerChip({ scale: 0.8, at: 'left', size: [200, 40] }),
    progressBar('tokensProgress', {
      size: ['100%', 26],
      caption: text('', 'label-small', { id: 'freeTokensTxt', size: full, fontSize: 20 }),
    }),
    row(
      { at: 'left', gap: 8, size: ['own', 26] },
      sprite('ui/coin', { size: [26, 26] }),
      text('', 'number', { id: 'coinsAmount', fontSize: 22 }),
      text('', 'label-small', { id: 'boardsTxt', fontSize: 20 }),
    ),
  ),
  container(
    { at: 'right', x: -14, size: [184, 130], upright: { at: 'bottom right', x: -14, y: -10, size: [560, 62] } },
    row(
      { at: 'top', gap: 8, size: ['own', 50], upright: { at: 'left' } },
      holder('skuIconHolder', { size: [50, 50] }),
      withIcon('Tumblefold/MissionItem/stone', 34, text('', 'label', { id: 'totalTokensTxt', fontSize: 28 })),
    ),
    container(
      {
        id: 'containers',
        at: 'bottom',
        size: [184, 72],
        upright: { at: 'right', size: [240, 62] },
        state: 'game',
        states: showingOnly({ game: ['goPlayBtn'], mission: ['missionBtns'] }),
      },
      captionButton('goPlayBtn', 'tumblefold_go', { size: ['100%', 62] }),
      container(
        { id: 'missionBtns' },
        captionButton('checkItBtn', 'tumblefold_checkIt', {
          colour: 'blue',
          size: ['100%', 62],
          below: text('', 'label-small', { id: 'missionTimerTxt', fontSize: 19 }),
        }),
      ),
    ),
  ),
);

const wins = [
  ['BoardWinPopup/sceneBoardWin', 'tumblefold_boardWin', 'frog', 'RewardPopup/sceneBoardWin'],
  ['CycleWinPopup/sceneCycleWin', 'tumblefold_cycleWin', 'frog', undefined],
  ['ShipWinPopup/sceneShipWin', 'tumblefold_shipWin', 'boat-3', 'ShipWinPopup/sceneShipWin'],
  ['Popups/JackpotsWin/sceneJackpotsWin', 'tumblefold_jackpotWin', 'blossom', 'JackPotsWin/sceneJackpotsWin'],
  ['LuckyCharmPopup/sceneLuckyCharm', 'tumblefold_charm', 'stone', 'LuckyCharmPopup/sceneLuckyCharm'],
] as const;

export default [
  ...wins.flatMap(([path, title, hero, small]) => [
    scene(`Tumblefold/${path}.object`, win(title, `Tumblefold/${hero}`)),
    ...(small ? [scene(`Tumblefold/MSP/Minimized/${small}.object`, win(title, `Tumblefold/${hero}`, true))] : []),
  ]),
  scene(
    'Tumblefold/WelcomePopup/sceneWelcome.object',
    note('tumblefold_welcome', holder('pictureHolder', {}, sprite('Tumblefold/WelcomePopup/pond', { size: full })), 'tumblefold_play'),
  ),
  scene(
    'Tumblefold/InactivePopup/sceneInactive.object',
    note('tumblefold_over', sprite('Tumblefold/frog', { size: [250, 250] }), 'tumblefold_ok'),
  ),
  scene('Tumblefold/MissionItem/sceneTumblefoldMissionsItem.object', missionItem),
  scene(
    'Tumblefold/FeatureWidget/sceneFeatureIcon.object',
    container({ id: 'symbolContainet', size: full }, sprite(logo, { size: full, stretch: 'fit' })),
  ),
];
