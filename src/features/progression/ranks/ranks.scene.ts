import {
  button,
  column,
  container,
  full,
  holder,
  list,
  looks,
  progress,
  row,
  scene,
  type SourceNode,
  sprite,
  text,
} from '../../../engine/scenes/source.ts';
import { captionButton, roundButton } from '../../../framework/look/buttons.ts';
import { floating, glint, halo, rays } from '../../../framework/look/parts.ts';
import { message, present } from '../../../framework/look/popups.ts';
import { card, golden, themes, well } from '../../../framework/look/theme.ts';

const words = (id: string, size: readonly [number, number], fontSize = 25): SourceNode =>
  text('', 'body', { id, size: [...size], wrap: true, fontSize });
const percent = (id: string): SourceNode => text('', 'amount', { id, size: [220, 66], fontSize: 60 });
const side = (title: string, percentId: string, featuresId: string): SourceNode =>
  column(
    { size: [290, 'own'], gap: 2 },
    text(title, 'caption', { size: [280, 30], fontSize: 23 }),
    percent(percentId),
    words(featuresId, [280, 44], 23),
  );

const rankUp = present(
  { size: [640, 540], title: 'rank_up_title', ground: 'purple', close: 'closeBtn' },
  rays(620, '#ffe9a0', { y: -40, alpha: 0.5 }),
  sprite('rank_up/laurel', { y: -72, size: [276, 276], ...floating(4) }),
  holder('rankHolder', { y: -77, size: [128, 128], scale: 1.28 }),
  glint(70, { x: 112, y: -132 }, 2600),
  text('', 'title', { id: 'rankTxt', at: 'bottom', y: -102, size: [520, 50] }),
  captionButton('benefitsBtn', 'rank_benefits', { at: 'bottom', y: -4, size: [360, 80] }),
);

const benefits = message(
  { size: [980, 624], upright: { size: [660, 900] }, title: 'rank_title', ground: 'purple', close: 'backBtn' },
  row(
    { at: 'top', y: 10, size: ['own', 130], gap: 26 },
    holder('rankHolder', { size: [128, 128] }),
    column(
      { size: [620, 'own'], gap: 8, upright: { size: [352, 'own'] } },
      text('', 'caption', {
        id: 'nextRankTxt',
        size: ['100%', 36],
        fontSize: 27,
        align: 'left',
        wrap: true,
        upright: { size: ['100%', 60] },
      }),
      container(
        { size: ['100%', 38] },
        sprite('ui/progress-track', { size: full }),
        progress('rankBar', 'ui/progress-gold', { size: full, margin: 5 }),
      ),
    ),
    roundButton('infoBtn', 'info', { colour: 'blue', size: 60 }),
  ),
  well(
    { y: -34, size: ['100%', 124], upright: { y: -150 } },
    list('ranks', { size: full, margin: [10, 10, 10, 10], flow: 'right', gap: 8, rowLength: 102 }),
  ),
  container(
    { at: 'bottom', size: ['100%', 220], upright: { size: ['100%', 420] } },
    card(themes.royal, { edge: 'gold' }),
    text('', 'title', { id: 'chosenTxt', at: 'top', y: 13, size: [400, 36], fontSize: 30, upright: { y: 16 } }),
    looks(
      { id: 'descriptionState', at: 'bottom', y: -10, size: ['100%', 146], upright: { size: ['100%', 350] } },
      {
        noBenefits: container({}, text('rank_no_benefits', 'body', { size: ['86%', 90], wrap: true, fontSize: 28 })),
        error: container({}, text('rank_error', 'body', { size: ['86%', 90], wrap: true, fontSize: 28 })),
        locked: container({}, text('rank_locked', 'body', { size: ['86%', 90], wrap: true, fontSize: 28 })),
        single: container({}, column({ size: ['own', 'own'], gap: 2 }, percent('percentTxt'), words('featuresTxt', [500, 50]))),
        common: row(
          { size: ['own', 'own'], gap: 20, upright: { flow: 'down' } },
          side('rank_free', 'freePercentTxt', 'freeFeaturesTxt'),
          side('rank_paid', 'paidPercentTxt', 'paidFeaturesTxt'),
        ),
      },
    ),
  ),
);

const item = button(
  'rankBtn',
  { size: [94, 104] },
  looks(
    { id: 'itemState' },
    {
      reached: card({ ...themes.jungle }),
      current: card(golden, { edge: 'gold' }),
      ahead: card({ ...themes.night }),
      selected: card({ ...themes.candy }, { edge: 'gold' }),
    },
  ),
  halo(90, '#ffffff', { alpha: 0.25 }),
  holder('badgeHolder', { size: [58, 40], scale: 1.15 }),
);

export default [
  scene('rank_up/sceneRankUp@.object', rankUp),
  scene('Rank/sceneBenefits@.object', benefits),
  scene('Rank/sceneProgressItem.object', item),
];
