import {
  type Child,
  column,
  container,
  full,
  on,
  row,
  scene,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  visible,
} from '../../engine/scenes/source.ts';
import { captionButton, closeButton } from '../../framework/look/buttons.ts';
import { floating, glint, withIcon } from '../../framework/look/parts.ts';
import { onStage, stage } from '../../framework/look/popups.ts';
import { type TierSkin, tierSkins } from './api.ts';

const wearing = (dress: (skin: TierSkin) => ReturnType<typeof to>): States =>
  Object.fromEntries(tierSkins.map((skin) => [skin, dress(skin)]));
const badge = (id: string, size: number): SourceNode =>
  sprite('Loyalty/tier-Bronze', { id, size: [size, size], states: wearing((skin) => to({ picture: `Loyalty/tier-${skin}` })) });

const part = (caption: string, ...amount: Child[]): SourceNode =>
  column(
    { size: [330, 'own'], gap: 2 },
    text(caption, 'label', { size: [310, 32], fontSize: 24 }),
    container({ size: [310, 62] }, sprite('ui/field', { size: full }), ...amount), // banners may be as golden as the amounts
  );

/** What the coins were, and by how much the tier has raised them. */
const sum = container(
  { id: 'sum', size: [760, 150] },
  sprite('Loyalty/banner-Bronze', { id: 'banner', size: full }),
  row(
    { id: 'boost', gap: 20 },
    part(
      'loyalty_before',
      withIcon('ui/coin', 44, text('', 'amount', { id: 'coinsValueTxt', size: ['own', 60], fontSize: 42 }), { fit: 1 }),
    ),
    part(
      'loyalty_boost',
      row(
        { gap: 10, fit: 1 },
        badge('statusMultiplier', 60),
        text('×', 'amount', { fontSize: 40 }),
        text('', 'amount', { id: 'bonusValueTxt', size: ['own', 60], fontSize: 46 }),
      ),
    ),
  ),
);

export default scene(
  'Popups/LobbyPopups/sceneAwesomePxs@.object',
  container(
    { id: 'awesomePxs', states: onStage('medal', 'sums') },
    stage('blue'),
    container(
      {
        id: 'view',
        states: {
          ...wearing((skin) => on('banner', to({ picture: `Loyalty/banner-${skin.replace('Old', '')}` }))),
          OnlyTotal: [visible('sum', false), on('hero', to({ scale: 1.4 }))], // into the room that the sum leaves
        },
      },
      column(
        { id: 'sums', gap: 14, fit: 0.94, scale: 1.08, upright: { gap: 44, scale: 1 } },
        container(
          { id: 'medal', size: [190, 170], upright: { scale: 1.7 } },
          container(
            { id: 'hero', size: full, pivot: 'bottom' },
            container({ size: full, ...floating(6) }, badge('status', 180)),
            glint(70, { x: 56, y: -54 }),
          ),
        ),
        text('loyalty_collected', 'title', { id: 'titleTxt', size: [540, 54], fontSize: 40, upright: { scale: 1.4 } }),
        withIcon('ui/coin', 84, text('', 'amount', { id: 'coinsAddedTxt', size: ['own', 96], fontSize: 84 }), {
          id: 'coinsAdded',
          fit: 1,
          upright: { scale: 1.25 },
        }),
        sum,
        captionButton('okBtn', '', { textId: 'btnTxt', size: [300, 86], upright: { scale: 1.35 } }),
      ),
    ),
    text('popups_btnName_Ok', 'button', { id: 'btnTxt_ok', alpha: 0 }), // only its words are used
    closeButton('closeBtn', { x: -30, y: 30 }),
  ),
);
