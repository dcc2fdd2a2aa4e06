import { button, container, forever, full, holder, looks, on, row, scene, sprite, text, to } from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { priceButton } from '../../../framework/look/controls.ts';
import { floating, glint, halo, progressBar, rays } from '../../../framework/look/parts.ts';
import { present, stage } from '../../../framework/look/popups.ts';
import { card, themes } from '../../../framework/look/theme.ts';

const theme = themes.lava;
const flicker = {
  state: 'flicker',
  states: { flicker: forever(to({ scale: 1.08 }, 300), to({ scale: 0.96 }, 260), to({ scale: 1 }, 220)) },
};

const tile = button(
  'betBoosterBtn',
  { size: [116, 132] },
  card(theme, { edge: 'gold' }),
  halo(120, theme.glow, { y: -22, alpha: 0.5 }),
  holder('iconHolder', { at: 'top', y: 8, size: [66, 66] }),
  holder('textHolder', { at: 'top', y: 62, size: [108, 34] }),
  progressBar('boosterProgress', { at: 'bottom', y: -10, size: [98, 20], colour: 'gold', caption: text('', 'label-small', {}) }),
);

const widgetText = container(
  { id: 'TxtColour', states: { spins: on('spins', to({ tint: '#ffffff' })), wins: on('spins', to({ tint: '#ffe46a' })) } },
  row(
    { gap: 6, size: ['own', 'own'] },
    text('', 'number', { id: 'multiplier', fontSize: 24 }),
    text('', 'label-small', { id: 'spins', fontSize: 22 }),
  ),
);

const offer = present(
  { size: [620, 500], title: 'betBooster_title', close: 'closeBtn', ground: 'pink' },
  rays(620, theme.glow, { y: -70, alpha: 0.6 }),
  looks(
    { id: 'boosterOffer', y: -84, size: [190, 190] },
    {
      idle: sprite('BetBooster/FeatureWidget/pepper', { size: full, ...floating(8) }),
      running: container(
        {},
        sprite('BetBooster/FeatureWidget/fire', { size: full, ...flicker }),
        sprite('BetBooster/FeatureWidget/pepper', { size: ['62%', '62%'] }),
      ),
    },
  ),
  text('', 'label', { id: 'offerTxt', y: 48, size: ['88%', 76], wrap: true, fontSize: 28 }),
  text('', 'label-small', { id: 'othersTxt', y: 108, size: ['88%', 32], fontSize: 24 }),
  priceButton('buyBtn', { at: 'bottom', y: 40, size: [280, 84] }),
);

const summary = container(
  {},
  stage('red', rays(1500, theme.glow, { alpha: 0.8 })),
  container(
    { y: -170, size: [280, 280], upright: { y: -290, scale: 2 } },
    sprite('BetBooster/FeatureWidget/fire', { size: full, ...flicker }),
    sprite('BetBooster/FeatureWidget/pepper', { y: 10, size: [200, 200] }),
    glint(90, { x: 90, y: -50 }, 2200),
  ),
  text('betBooster_total', 'title', { y: 8, size: [680, 70], upright: { y: 62, size: [590, 70], scale: 1.15 } }),
  text('', 'amount', { id: 'boostAmountTxt', y: 92, size: [680, 100], fontSize: 86, upright: { y: 192, size: [420, 100], scale: 1.6 } }),
  text('', 'label', { id: 'summaryTxt', y: 166, size: [620, 40], fontSize: 30, upright: { y: 304, size: [540, 40], scale: 1.25 } }),
  captionButton('collectBtn', 'betBooster_collect', { y: 250, size: [300, 88], upright: { y: 440, scale: 1.4 } }),
);

const icon = (picture: string) => container({}, holder('symbolContainer', { size: full }, sprite(picture, { size: full, ...floating(3) })));

export default [
  scene('BetBooster/Widget/sceneWidget@.object', tile),
  scene('BetBooster/Widget/Text/sceneWidgetText.object', widgetText),
  scene('BetBooster/FeatureWidget/sceneFeatureIcon.object', icon('BetBooster/FeatureWidget/fire')),
  scene('BetBooster/FeatureWidget/sceneSpinIcon.object', icon('BetBooster/FeatureWidget/pepper')),
  scene('BetBooster/Popups/Offer/sceneOffer@.object', offer),
  scene('BetBooster/Popups/Summary/sceneSummary@.object', summary),
];
