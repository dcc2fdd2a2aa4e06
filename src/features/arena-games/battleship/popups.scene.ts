import {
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
import { rays } from '../../../framework/look/parts.ts';
import { arriving } from '../../../framework/look/popups.ts';
import { missionItem } from '../kit/look/api.ts';
import { logo, pond } from './theme.ts';

const rocking = { state: 'rocks', states: { rocks: forever(to({ angle: 5 }, 900), to({ angle: -5 }, 900)) } } as const;

/** What the player has found, on a leaf of light. Its hero stands above the frame. */
const win = (title: string, hero: string, isSmall = false): SourceNode => {
  const { show, hide } = arriving('hero', 'titleTxt', 'skus', 'collectBtn');
  return container(
    {
      states: { show: par(show!, sound('Tumblefold/captured')), hide: hide! },
      fit: 0.92,
      scale: isSmall ? 0.8 : 1,
      upright: { scale: 1 },
      size: [620, 510],
      y: 62,
    },
    rays(1000, pond.glow, { alpha: 0.5, y: -60 }),
    themedFrame(pond),
    container({ id: 'hero', at: 'top', y: -160, size: [300, 220] }, sprite(hero, { size: full, stretch: 'fit', ...rocking })),
    text(title, 'title', { id: 'titleTxt', at: 'top', y: 62, size: ['82%', 74], fontSize: 62 }),
    row({ id: 'skus', y: 8, gap: 16, scale: 1.55, fit: 0.6 }),
    captionButton('collectBtn', 'tumblefold_collect', { at: 'bottom', y: -26, size: [270, 84] }),
  );
};

const note = (line: string, hero: SourceNode, action: string): SourceNode =>
  container(
    { states: arriving('hero', 'lineTxt', 'okBtn'), size: [620, 520], fit: 0.92, y: 14 },
    themedFrame(pond),
    container({ id: 'hero', at: 'top', y: 26, size: [560, 290] }, hero),
    text(line, 'body', { id: 'lineTxt', at: 'bottom', y: -118, size: ['88%', 76], wrap: true, fontSize: 27 }),
    captionButton('okBtn', action, { at: 'bottom', y: -22, size: [300, 78] }),
    closeButton(),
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
  scene(
    'Tumblefold/MissionItem/sceneTumblefoldMissionsItem.object',
    missionItem(pond, { title: 'tumblefold_title', logo, token: 'Tumblefold/MissionItem/stone' }),
  ),
  scene(
    'Tumblefold/FeatureWidget/sceneFeatureIcon.object',
    container({ id: 'symbolContainet', size: full }, sprite(logo, { size: full, stretch: 'fit' })),
  ),
];
