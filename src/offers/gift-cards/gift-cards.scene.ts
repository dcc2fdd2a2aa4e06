import { container, field, full, on, par, raise, row, scene, sound, sprite, text, to, visible, wait } from '../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../../framework/look/arena.ts';
import { captionButton, closeButton } from '../../framework/look/buttons.ts';
import { floating, glint, halo, rays } from '../../framework/look/parts.ts';
import { arriving, tool } from '../../framework/look/popups.ts';

/** A letter with good news: emerald paper and gold. */
const theme = { light: '#14a078', dark: '#053c4c', accent: '#e8385c', glow: '#fff6b0' };

const notes = [-150, -90, -30, 30, 90, 150];

const collect = container(
  { size: [700, 620], y: 26, fit: 0.9, upright: { size: [600, 700] }, states: arriving('ribbon', 'envelope', 'content') },
  themedFrame(theme, rays(1100, theme.glow, { y: -40, alpha: 0.4 }), halo(640, theme.glow, { y: -50, alpha: 0.6 })),
  container(
    {
      id: 'envelope',
      at: 'top',
      y: 58, // the card rises out of it below the ribbon
      size: [460, 360],
      upright: { y: 92 },
      state: 'closed',
      states: {
        closed: [on('card', to({ y: 86 })), visible('notes', false)],
        showGlimBucksAnimation: [
          sound('popup-open'),
          on('card', to({ y: 42, scale: 1.08 }, 320, 'spring')),
          visible('notes'),
          raise('glimBucksEnvelopShowed'),
          par(
            ...notes.map((x, i) =>
              on(
                `note${i}`,
                wait(i * 60),
                par(to({ x: [0, x * 1.3] }, 700), to({ y: [40, -170 - (i % 3) * 40] }, 700), to({ angle: [0, x / 4] }, 700)),
                to({ alpha: 0 }, 300),
              ),
            ),
          ),
        ],
      },
    },
    sprite('ExternalGiftCards/envelope-back', { at: 'bottom', size: [420, 250] }),
    container(
      { id: 'card', at: 'top', y: 10, size: [340, 214] },
      sprite('ExternalGiftCards/card', { size: full }),
      text('', 'amount', { id: 'giftCardValueTxt', y: -8, x: 34, size: [230, 96], fontSize: 78 }),
    ),
    sprite('ExternalGiftCards/envelope-front', { at: 'bottom', size: [420, 250] }),
    container(
      { id: 'notes', hidden: true },
      notes.map((_, i) => sprite('ExternalGiftCards/note', { id: `note${i}`, size: [96, 96] })),
    ),
    glint(90, { x: 140, y: -100 }, 2800),
  ),
  container(
    { id: 'content', at: 'bottom', size: ['100%', 172] },
    row(
      { at: 'top', y: 4, gap: 10, size: ['own', 48] },
      text('giftCards_balance', 'label', { fontSize: 26 }),
      sprite('ExternalGiftCards/note', { size: [44, 44] }),
      text('', 'amount', { id: 'glimBucksBalanceTxt', size: ['own', 46], fontSize: 38 }),
    ),
    container({ id: 'buttons', at: 'bottom', y: -22, size: [320, 88] }, captionButton('collectBtn', 'lobby_collect', { size: [320, 88] })),
  ),
  themedRibbon(theme, 'giftCards_title', { at: 'top', y: -48, size: [560, 88] }),
  closeButton(),
);

const code = tool(
  { id: 'enterCode', size: [640, 446], title: 'giftCards_menu', icon: 'plus', close: 'closeBtn' },
  sprite('ExternalGiftCards/card', { at: 'top', y: -10, size: [190, 120], angle: -4, ...floating(4) }),
  text('giftCards_enter', 'body', { id: 'codeHintTxt', at: 'top', y: 112, size: ['96%', 32] }),
  container(
    { at: 'top', y: 148, size: [480, 72] },
    sprite('ui/field', { size: full }),
    field('codeField', 'label', { margin: [28, 8, 28, 10], maxLength: 24, align: 'middle' }),
  ),
  captionButton('redeemBtn', 'giftCards_redeem', { at: 'bottom', size: [280, 76] }),
);

export default [scene('ExternalGiftCards/sceneCollectGiftCard@.object', collect), scene('ExternalGiftCards/sceneEnterCode@.object', code)];
