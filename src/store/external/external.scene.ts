/*
 * Lays out the payment choice and the wait for the checkout page: one option, the popup that lists
 * the options, and the popup shown meanwhile. Scene paths and ids tie the layouts to the code and
 * tests that use them, so a change of either must be made on both sides.
 */
import { button, column, full, holder, looks, row, scene, sprite, text } from '../../engine/scenes/source.ts';
import { captionButton, mark } from '../../framework/look/buttons.ts';
import { spinner } from '../../framework/look/parts.ts';
import { tool } from '../../framework/look/popups.ts';
import { card, themes } from '../../framework/look/theme.ts';

/**
 * The icon ends at 14 + 68 = 82, so the row of amounts starts clear of it at 96. The chosen look
 * adds a gold edge and a check mark.
 */
const option = scene(
  'ExternalPayments/sceneOption.object',
  button(
    'optionBtn',
    { size: [660, 92] },
    looks(
      { id: 'optionStates' },
      { off: card(themes.night), on: card(themes.ocean, { edge: 'gold' }, mark('check', 40, { at: 'right', x: -18 })) },
    ),
    holder('optionIcon', { at: 'left', x: 14, size: [68, 68] }),
    text('', 'label', { id: 'optionTxt', size: full, margin: [96, 8, 250, 46], align: 'left' }),
    row(
      { at: 'bottom left', x: 96, y: -8, gap: 6, collapseEmptyText: true },
      sprite('ui/coin', { id: 'coinsIcon', size: [34, 34] }),
      text('', 'number', { id: 'coinsTxt', fontSize: 26 }),
      sprite('ui/gem', { id: 'gemsIcon', size: [34, 34] }),
      text('', 'number', { id: 'gemsTxt', fontSize: 26 }),
    ),
    row({ at: 'right', x: -72, gap: 6 }, text('external_for', 'caption'), text('', 'amount', { id: 'optionPriceTxt' })),
  ),
);

/**
 * The column starts empty; an option is 660 wide and fits the 720 of the popup.
 */
const methods = scene(
  'ExternalPayments/scenePaymentMethods@.object',
  tool(
    { size: [720, 530], title: 'external_title', icon: 'globe', close: 'closeBtn' },
    column({ id: 'options', at: 'top', gap: 10 }),
    captionButton('payBtn', 'external_continue', { at: 'bottom', size: [300, 84] }),
  ),
);

/**
 * There is no close button here, so `cancelBtn` is the button that `WaitingPopup` turns into
 * 'CANCEL'.
 */
const waiting = scene(
  'ExternalPayments/sceneWaiting@.object',
  tool(
    { size: [620, 480], title: 'external_waiting_title', icon: 'globe' },
    spinner({ at: 'top', y: 8 }),
    text('external_waiting', 'body', { at: 'top', y: 160, size: ['100%', 100], wrap: true, fontSize: 24 }),
    captionButton('cancelBtn', 'external_cancel', { colour: 'blue', at: 'bottom', size: [260, 72] }),
  ),
);

export default [option, methods, waiting];
