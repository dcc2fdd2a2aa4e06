/*
 * Lays out the welcome popup, the parts it is filled with and the window in the lobby. The popup
 * holds two steps in the same place, presents and machines, and the states of welcomePopup lead
 * from one to the other. Its two layouts are empty here: welcome.ts builds the rows, cards and
 * machine buttons into them from the small scenes below. The ids are what the views look up, so
 * they have to stay the same on both sides. Values under upright replace the others when the
 * screen is held upright.
 */
import {
  button,
  column,
  container,
  full,
  holder,
  on,
  par,
  row,
  scene,
  sound,
  sprite,
  text,
  to,
  visible,
} from '../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../../framework/look/arena.ts';
import { captionButton, closeButton } from '../../framework/look/buttons.ts';
import { timerChip } from '../../framework/look/controls.ts';
import { owl } from '../../framework/look/owl.ts';
import { floating, glint, halo, rays } from '../../framework/look/parts.ts';
import { arriving } from '../../framework/look/popups.ts';
import { card } from '../../framework/look/theme.ts';

/** Sunrise over the bay. */
const theme = { light: '#ff8a5c', dark: '#7a1c68', accent: '#1c9cd8', glow: '#fff0b0' };
const dusk = { light: '#8c48d8', dark: '#40147c', accent: '#ff3a58', glow: '#ffffff' };

/**
 * Both steps are set together, so that they never show at once: phase('rewardsStep',
 * 'machinesStep') hides the machines and shows the presents.
 */
const phase = (shown: string, gone: string) => [visible(gone, false), visible(shown)];
/**
 * Shared by the two steps, so that the machines come up just where the presents were.
 */
const place = { at: 'bottom right', x: -30, y: -24, size: [600, 446], upright: { at: 'bottom', x: 0, size: [570, 556] } } as const;

/**
 * It starts in the state rewards. On the way to the machines the presents slide off and fade, and
 * are then made invisible, since fading alone would leave their button in place. The machines are
 * made visible before they move in, or their movement would not be seen. popup_HidePopup only
 * fades the presents, for when there is no machine to go on to.
 */
const welcome = container(
  { size: [1000, 560], x: 10, y: 24, fit: 0.92, upright: { size: [630, 1040], x: 0 }, states: arriving('ribbon', 'hero', 'rewardsStep') },
  themedFrame(
    theme,
    sprite('DormantUser/WelcomePopup/sunrise', { size: full, stretch: 'pan' }),
    rays(1400, '#fff2b0', { x: -260, y: 60, alpha: 0.35, upright: { x: 0, y: -180 } }),
  ),
  container(
    { id: 'hero', at: 'bottom left', x: -46, y: 14, size: [410, 430], upright: { at: 'top left', y: 26, size: [440, 440] } }, // its branch grows from the frame
    halo(520, theme.glow, { alpha: 0.8 }),
    owl({ size: [360, 360], fit: 1, upright: { scale: 1.2 } }),
    sprite('DormantUser/WelcomePopup/luggage', { at: 'bottom right', x: 10, y: 6, size: [170, 170] }),
    glint(80, { x: 110, y: -140 }, 3000),
  ),
  container(
    {
      id: 'welcomePopup',
      size: full,
      state: 'rewards',
      states: {
        rewards: phase('rewardsStep', 'machinesStep'),
        showToMachinesTransition: [
          sound('popup-open'),
          on('rewardsStep', par(to({ x: -80 }, 200, 'in'), to({ alpha: 0 }, 200, 'in')), to({ visible: false })),
          on('machinesStep', to({ visible: true }), par(to({ x: [120, 0] }, 320, 'spring'), to({ alpha: [0, 1] }, 160))),
        ],
        popup_HidePopup: on('rewardsStep', to({ alpha: 0 }, 160, 'in')),
      },
    },
    container(
      { id: 'rewardsStep', ...place },
      text('dormants_line', 'label', { at: 'top', y: 14, size: ['100%', 34], fontSize: 26 }),
      container(
        { at: 'top', y: 58, size: ['100%', 280], upright: { size: ['100%', 410] } },
        column({ id: 'rewardsHolderLayout', gap: 10, fit: 1 }),
      ),
      captionButton('collectBtn', 'lobby_collect', { at: 'bottom', size: [320, 88] }),
    ),
    container(
      { id: 'machinesStep', ...place },
      text('dormants_machines', 'title', { at: 'top', y: 36, size: ['100%', 50], fontSize: 36, upright: { y: 90, scale: 1.15 } }),
      container(
        { at: 'bottom', size: ['100%', 360], upright: { at: 'top', y: 170, size: ['100%', 280] } },
        row({ id: 'machinesHolderLayout', gap: 18, fit: 1 }),
      ),
    ),
  ),
  timerChip({ at: 'top left', x: 56, y: 46, upright: { at: 'top right', x: -26, y: 96 } }),
  themedRibbon(theme, 'dormants_title', { at: 'top', y: -46, size: [660, 88], upright: { size: [560, 88] } }),
  closeButton(),
);

/**
 * Three cards of 168 with two gaps of 14 come to 532, which fits the step's width of 600 and the
 * 570 it has upright.
 */
const skuRow = container({ id: 'skuHolder', size: ['own', 'own'] }, row({ id: 'skuHolderLayout', gap: 14 }));
/**
 * The amount starts empty. showSku has it filled for each present and hides it if it stays empty.
 */
const sku = container(
  { id: 'skuItem', size: [168, 158] },
  card(
    dusk,
    { edge: 'gold', size: full },
    holder('skuHolder', { at: 'top', y: 8, size: [100, 86] }),
    text('', 'label', { id: 'skuAmount', at: 'bottom', y: -6, size: ['92%', 56], wrap: true, fontSize: 26 }),
  ),
);
/**
 * Has a place for each kind of picture, of which one is filled: iconHolder with the lobby's own
 * tile, or fallbackIcon with the server's picture.
 */
const machine = button('machineBtn', { size: [186, 256] }, holder('fallbackIcon'), container({ size: [168, 234] }, holder('iconHolder')));

/**
 * preview.ts hides previewBtn when none of the offered machines is open.
 */
const preview = container(
  { size: [420, 484], upright: { size: [688, 400] } },
  themedFrame(theme, sprite('DormantUser/LobbyPreview/sunrise', { size: full, stretch: 'pan' })),
  text('dormants_title', 'title', { at: 'top', y: 22, size: ['90%', 60], fontSize: 46 }),
  owl({ size: [244, 244], y: -26, ...floating(4), upright: { x: -200, y: 30 } }),
  timerChip({ at: 'bottom', y: -104, upright: { x: 130, y: -190 } }),
  captionButton('previewBtn', 'lobby_play_now', { at: 'bottom', y: -20, size: [240, 76], upright: { x: 130, y: -90 } }),
);

/**
 * The views ask for a scene by this path, so a change here has to be made there as well.
 */
export default [
  scene('DormantUser/WelcomePopup/sceneWelcomePopup@.object', welcome),
  scene('DormantUser/WelcomePopup/sceneSKUsHolder.object', skuRow),
  scene('DormantUser/WelcomePopup/sceneSku.object', sku),
  scene('DormantUser/WelcomePopup/sceneMachine.object', machine),
  scene('DormantUser/LobbyPreview/sceneLobbyPreview.object', preview),
];
