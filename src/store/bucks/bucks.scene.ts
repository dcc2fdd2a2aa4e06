import { type Child, column, container, fill, full, type Look, looks, row, scene, sprite, text } from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { timerChip, tip } from '../../framework/look/controls.ts';
import { field, floating, glint, halo, veil } from '../../framework/look/parts.ts';
import { present } from '../../framework/look/popups.ts';
import { card, themes, well } from '../../framework/look/theme.ts';

const bucks = (look: Look, ending = '') => sprite(`Rewards/200031${ending}`, look);
const sentence = (key: string, look: Look) => text(key, 'label', { wrap: true, fontSize: 26, ...look });

const balance = (look: Look) =>
  container(
    { size: [240, 56], ...look },
    field({}, text('', 'number', { id: 'balanceTxt', size: full, margin: [56, 2, 16, 4], fontSize: 32 })),
    looks({ id: 'balanceStates', at: 'left', x: -16, size: [68, 68] }, { v1: bucks({ size: full }), v2: bucks({ size: full }, '_v2') }),
  );

/** A fan of notes that breaks through the frame. */
const fan = (look: Look) =>
  container(
    { size: [300, 160], ...look },
    halo(360, '#eaffb0'),
    container(
      floating(5),
      bucks({ size: [128, 128], x: -84, y: 14, angle: -24 }),
      bucks({ size: [128, 128], x: 84, y: 14, angle: 24 }),
      bucks({ size: [160, 160] }),
    ),
    glint(80, { x: 70, y: -44 }, 2400),
  );

const frame = (title: string, close: boolean, ...content: Child[]) =>
  present({ size: [660, 540], title, ...(close && { close: 'closeBtn' }) }, content);
const mainButton: Look = { at: 'bottom', size: [320, 84] };

const info = frame(
  'bucks_title',
  true,
  fan({ at: 'top' }),
  sentence('bucks_info', { at: 'top', y: 168, size: ['100%', 108] }),
  balance({ at: 'top', y: 290 }),
  captionButton('buyNowBtn', 'bucks_buyNow', mainButton),
);

/** Lying, what is paid stands beside what is bought. */
const payment = present(
  { size: [900, 490], tall: [660, 800], title: 'bucks_payTitle', close: 'closeBtn' },
  container({ id: 'benefitBox', at: 'left', x: 16, size: [380, 256], scale: 1.08, upright: { at: 'top', x: 0, y: 94, scale: 1.2 } }),
  container(
    { at: 'right', size: [400, '100%'], upright: { at: 'bottom', size: ['100%', '100%'] } },
    balance({ at: 'top', y: 16 }),
    row(
      { at: 'top', y: 96, size: ['own', 72], gap: 10, upright: { y: 416 } },
      bucks({ size: [72, 72] }),
      text('', 'amount', { id: 'bucksCostTxt', fontSize: 60 }),
    ),
    looks(
      { id: 'useStates', at: 'bottom', y: -12, size: ['100%', 180] },
      {
        offer: container(
          {},
          sentence('', { id: 'hintTxt', at: 'top', size: ['100%', 72] }),
          captionButton('useBucksBtn', 'bucks_use', mainButton),
        ),
        areYouSure: container(
          {},
          sentence('bucks_areYouSure', { at: 'top', size: ['100%', 72] }),
          captionButton('noBtn', 'bucks_no', { at: 'bottom', x: -102, size: [190, 80], colour: 'blue' }),
          captionButton('yesBtn', 'bucks_yes', { at: 'bottom', x: 102, size: [190, 80] }),
        ),
      },
    ),
  ),
);

const migration = frame(
  'bucks_migrationTitle',
  false,
  sentence('bucks_migration', { at: 'top', size: ['100%', 100] }),
  text('', 'label', { id: 'balanceBeforeTxt', at: 'top', y: 110, size: ['100%', 44], fontSize: 30 }),
  well(
    { at: 'top', y: 166, size: ['100%', 184] },
    halo(320, '#eaffb0', { alpha: 0.4 }),
    row({ id: 'rewards', size: ['own', 156], gap: 32, fit: 0.96 }),
  ),
  captionButton('collectBtn', 'payments_collect', mainButton),
);

export default [
  scene('GlimBucks/Popups/sceneGlimBucksInfo@.object', info),
  scene('GlimBucks/Popups/sceneGlimBucksPaymentPage@.object', payment),
  scene('GlimBucks/Popups/sceneGlimBucksMigration@.object', migration),
  scene(
    'GlimBucks/Popups/Onboarding/sceneGlimBucksTooltips@.object',
    container(
      {},
      fill('#0a0220', { id: 'shade', alpha: 0.4 }),
      tip(themes.jungle, { id: 'tooltip', width: 380 }, fan({ scale: 0.8 }), sentence('', { id: 'tooltipTxt', size: ['100%', 68] })),
    ),
  ),
  scene(
    'GlimBucks/Timers/sceneTimersWidget.object',
    container(
      { id: 'timers', size: [430, 'own'], fit: 1 },
      veil,
      card(themes.jungle, { edge: 'gold' }),
      // It points up at the balance.
      container(
        { id: 'arrow', at: 'bottom', y: 24, size: [48, 24] },
        sprite('kit/arrow', { tint: themes.jungle.light }),
        sprite('kit/arrow-edge'),
      ),
      // Low enough for the amounts below the store's tabs to stay free.
      row(
        { size: ['100%', 'own'], margin: [12, 7, 12, 11], gap: 6 },
        text('bucks_timers', 'label', { id: 'hurryTxt', size: [94, 50], wrap: true, fontSize: 22 }),
        column(
          { size: ['own', 'own'] },
          column({ id: 'bunches', size: ['own', 'own'], gap: 4 }),
          sentence('bucks_none', { id: 'noBunchesTxt', size: [300, 50] }),
        ),
      ),
    ),
  ),
  scene(
    'GlimBucks/Timers/sceneBunch.object',
    container(
      { size: [304, 48] },
      bucks({ at: 'left', size: [44, 44] }, '_v2'),
      text('', 'number', { id: 'bunchTxt', at: 'left', x: 48, size: [62, 40], align: 'left', fontSize: 28 }),
      timerChip({ at: 'right', size: [186, 42] }),
    ),
  ),
];
