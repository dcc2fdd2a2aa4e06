import { column, container, full, holder, par, row, scene, sprite, text, to } from '../../../engine/scenes/source.ts';
import { arena } from '../../../framework/look/arena.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { mask } from '../../../framework/look/mask.ts';
import { halo, progressBar, withIcon } from '../../../framework/look/parts.ts';
import { message } from '../../../framework/look/popups.ts';
import { card, well } from '../../../framework/look/theme.ts';
import { milestone, missionList, missionRow, track } from '../../../framework/look/tiles.ts';
import { lagoon, logo, token } from './theme.ts';

const side = [
  text('mes_tokens', 'caption', { at: 'top', size: ['100%', 28] }),
  progressBar('tokenBar', {
    at: 'top',
    y: 34,
    size: ['94%', 38],
    colour: 'gold',
    caption: text('', 'label-small', { id: 'tokenTxt' }),
  }),
  withIcon('ui/gift', 34, text('', 'label', { id: 'cycleTxt', fontSize: 25 }), { at: 'top', y: 78, size: ['own', 36] }),
  captionButton('claimAllBtn', 'mes_claim', { at: 'bottom', size: ['94%', 78] }),
];

export default [
  scene(
    'MES/Arena/sceneArena@.object',
    arena(
      { theme: lagoon, title: 'mes_title', hero: 'MES/hero', side },
      column(
        { size: full, gap: 8 },
        row(
          { size: ['own', 38], gap: 10 },
          text('', 'label', { id: 'subtitlePart1', fontSize: 26 }),
          holder('subtitleTokenHolder', { size: [40, 40] }, sprite(token, { size: full })),
          text('', 'label', { id: 'subtitlePart2', fontSize: 26 }),
        ),
        track(),
        well({ size: full }, holder('missionsBgHolder', { margin: 4 }), missionList(0)),
      ),
    ),
  ),
  scene(
    'MES/Arena/sceneMission.object',
    missionRow(lagoon, {
      ground: card({ ...lagoon, light: '#2a6ad8' }),
      size: ['100%', 116],
      upright: { size: ['100%', 148] },
    }),
  ),
  scene(
    'MES/Arena/sceneRewardHolder.object',
    milestone(lagoon, { size: [151, 184], narrow: { size: [141, 184] }, upright: { size: [150, 184] } }),
  ),
  scene('MES/Token/sceneTokenHolder.object', holder('tokenHolder', {}, sprite(token, { size: full, stretch: 'fit' }))),
  scene('MES/Onboarding/sceneMESRewardMask.object', mask('maskNode')),
  scene(
    'MES/Popups/TokenReceiving/sceneHolder.object',
    container(
      {
        id: 'holder',
        size: [300, 260],
        states: { show: par(to({ alpha: [0, 1] }, 140), to({ scale: [0.5, 1] }, 320, 'spring')), hide: to({ alpha: 0 }, 160) },
        state: 'show',
      },
      halo(420, lagoon.glow),
      sprite(logo, { at: 'bottom', size: [200, 200] }),
      holder('spawnHolder', { at: 'top', y: 40, size: [84, 84] }),
      text('', 'amount', { id: 'amountTxt', at: 'bottom', y: 20, size: [240, 70], fontSize: 60 }),
    ),
  ),
  scene(
    'MES/Arena/sceneMissionUpdate@.object',
    message(
      { id: 'popup', size: [560, 240], at: 'top', y: 70, title: 'mes_title', ground: 'blue' },
      row(
        { size: ['own', 'own'], gap: 16 },
        sprite(token, { size: [92, 92] }),
        text('mes_missionsChanged', 'body', { id: 'updateTxt', size: [350, 120], wrap: true, fontSize: 27 }),
      ),
    ),
  ),
];
