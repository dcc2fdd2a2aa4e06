import { column, container, full, scene, sprite, text } from '../../../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../../../../framework/look/arena.ts';
import { closeButton } from '../../../../framework/look/buttons.ts';
import { timerChip } from '../../../../framework/look/controls.ts';
import { floating, halo, rays } from '../../../../framework/look/parts.ts';
import { arriving } from '../../../../framework/look/popups.ts';
import { well } from '../../../../framework/look/theme.ts';
import { buyButton } from '../bar/dash-max.scene.ts';
import { blazing } from '../theme.ts';

export default scene(
  'Dashes/DashMaxTriggeredOfferPopup/sceneDashMaxTriggeredOffer@.object',
  container(
    { size: [860, 600], fit: 0.92, upright: { size: [660, 760] }, states: arriving('ribbon') },
    themedFrame(blazing, rays(1000, blazing.glow, { y: -120, alpha: 0.4 })),
    themedRibbon(blazing, 'dashes_lastChance', { at: 'top', y: -46, size: [560, 88] }),
    closeButton(),
    column(
      { size: full, margin: [34, 52, 34, 26], gap: 14 },
      container(
        { size: [250, 170], upright: { size: [380, 320] } },
        halo(260, blazing.glow),
        container(floating(6), sprite('Dashes/crown', { size: full, stretch: 'fit' })),
      ),
      text('dashes_lastChanceText', 'label', { size: ['94%', 76], wrap: true, fontSize: 28 }),
      well({ size: ['100%', '100%'] }, column({ id: 'prizes', size: ['own', 'own'], gap: 10, fit: 0.94, columns: 5 })),
      container({ size: ['100%', 80] }, timerChip({ at: 'left' }), buyButton('buyBtn', { at: 'right' })),
    ),
  ),
);
