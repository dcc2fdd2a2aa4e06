import {
  button,
  container,
  full,
  looks,
  on,
  scene,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../../engine/scenes/source.ts';
import { captionButton } from '../../../../framework/look/buttons.ts';
import { showingOnly, tip } from '../../../../framework/look/controls.ts';
import { halo } from '../../../../framework/look/parts.ts';
import { card, type Theme } from '../../../../framework/look/theme.ts';
import { blazing, powerful, stadium } from '../theme.ts';

const round = (id: string, theme: Theme, picture: string): SourceNode =>
  button(
    id,
    { at: 'top', size: [96, 96] },
    sprite('kit/disc', { size: full, margin: 2, tint: theme.dark }),
    sprite('kit/disc-light', { size: full, margin: 2, tint: theme.light }),
    sprite('kit/ring', { size: full }),
    sprite(picture, { size: [74, 74], y: -4 }),
  );

const turn = (shown: string, gone: string) => [
  on(gone, to({ scale: 0 }, 160, 'in'), to({ visible: false })),
  on(shown, to({ visible: true }), to({ scale: [0, 1] }, 240, 'spring')),
];
const icon = container(
  {
    id: 'dashesIcon',
    size: [112, 124],
    state: 'Daily',
    states: {
      Daily: [visible('superIconBtn', false), on('dailyIconBtn', to({ visible: true, scale: 1 }))],
      Super: [visible('dailyIconBtn', false), on('superIconBtn', to({ visible: true, scale: 1 }))],
      ToDaily: turn('dailyIconBtn', 'superIconBtn'),
      ToSuper: turn('superIconBtn', 'dailyIconBtn'),
    },
  },
  halo(140, '#ffe46a', { id: 'iconLight', alpha: 0 }),
  round('dailyIconBtn', stadium, 'Dashes/MachineIcon/logo'),
  round('superIconBtn', blazing, 'Dashes/MachineIcon/bolt'),
  container(
    {
      id: 'missionState',
      at: 'bottom',
      size: [104, 34],
      state: 'Static',
      states: {
        Static: to({ scale: 1, alpha: 0.9 }),
        Active: [to({ alpha: 1 }), to({ scale: [1.15, 1] }, 300, 'spring')],
        Completed: [to({ alpha: 1 }), to({ scale: 1.25 }, 200), wait(80), to({ scale: 1 }, 200)],
      },
    },
    sprite('ui/progress-track', { size: full }),
    container(
      {
        id: 'texts',
        state: 'spinTxt',
        states: showingOnly({ spinTxt: ['spinTxt'], spinLimitTxt: ['spinLimitTxt', 'spinsIcon'], claimTxt: ['claimTxt'] }),
      },
      text('0%', 'label-small', { id: 'spinTxt', size: [96, 30], fontSize: 24 }),
      sprite('Dashes/MachineIcon/stopwatch', { id: 'spinsIcon', at: 'left', x: 4, size: [28, 28], hidden: true }),
      text('', 'label-small', { id: 'spinLimitTxt', size: [70, 30], x: 12, fontSize: 24, hidden: true }),
      text('kit_collect', 'label-small', { id: 'claimTxt', size: [96, 30], fontSize: 22, hidden: true }),
    ),
  ),
);

const missionTip = tip(
  stadium,
  { width: 300 },
  button(
    'tooltip_daily_dash',
    { size: ['100%', 'own'] },
    container(
      { size: ['100%', 'own'], flow: 'down', gap: 8 },
      looks(
        { id: 'missionLook', size: [230, 34] },
        {
          regular: container({}, card(stadium), text('dashes_title', 'label', { fontSize: 22 })),
          power: container({}, card(powerful), text('dashes_power', 'label', { fontSize: 22 })),
          super: container({}, card(blazing), text('dashes_super', 'label', { fontSize: 22 })),
        },
      ),
      text('', 'body', { id: 'missionDescriptionTxt', size: ['100%', 'own'], wrap: true, fontSize: 25 }),
    ),
  ),
);

const marketTip = tip(
  powerful,
  { width: 300 },
  button(
    'touch_tooltip',
    { size: ['100%', 'own'] },
    text('dashes_marketOpen', 'label', { size: ['100%', 'own'], wrap: true, fontSize: 25 }),
  ),
  captionButton('btn_goShop', 'kit_go', { size: [190, 60] }),
);

export default [
  scene('Dashes/MachineIcon/sceneDailyChallengesIndication@.object', icon),
  scene('Dashes/MachineIcon/sceneMissionTooltip.object', missionTip),
  scene('Dashes/MachineIcon/sceneMarketTooltip.object', marketTip),
];
