import { column, full, list, row, scene, scrollBar, sprite, text } from '../../../engine/scenes/source.ts';
import { arena } from '../../../framework/look/arena.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { progressBar } from '../../../framework/look/parts.ts';
import { message } from '../../../framework/look/popups.ts';
import { card, well } from '../../../framework/look/theme.ts';
import { milestone, missionRow, track } from '../../../framework/look/tiles.ts';
import { lagoon, token } from './look.ts';

const side = [
  text('mes_tokens', 'caption', { at: 'top', size: ['100%', 28], fontSize: 21 }),
  progressBar('tokenBar', {
    at: 'top',
    y: 34,
    size: ['94%', 38],
    colour: 'gold',
    caption: text('', 'label-small', { id: 'tokenTxt' }),
  }),
  text('', 'label', { id: 'cycleTxt', at: 'top', y: 78, size: ['100%', 34], fontSize: 25 }),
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
          sprite(token, { size: [40, 40] }),
          text('', 'label', { id: 'subtitlePart2', fontSize: 26 }),
        ),
        track(),
        well(
          { size: full },
          list('missions', { size: full, margin: [8, 6, 14, 6], gap: 8, padding: 4, rowLength: 108 }),
          scrollBar('missions', 'ui/progress-gold', { at: 'right', x: -5, size: [6, '92%'] }),
        ),
      ),
    ),
  ),
  scene('MES/Arena/sceneMission.object', missionRow(lagoon, { ground: card({ ...lagoon, light: '#2a6ad8' }) })),
  scene('MES/Arena/sceneRewardHolder.object', milestone(lagoon)),
  scene(
    'MES/Arena/sceneMissionUpdate@.object',
    message(
      { size: [560, 300], title: 'mes_title', ground: 'blue' },
      row(
        { size: ['own', 'own'], gap: 16 },
        sprite(token, { size: [92, 92] }),
        text('mes_missionsChanged', 'body', { size: [350, 120], wrap: true, fontSize: 27 }),
      ),
    ),
  ),
];
