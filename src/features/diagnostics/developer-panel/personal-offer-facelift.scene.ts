import { container, full, scene, sprite, text } from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { crossedOut, showingOnly } from '../../../framework/look/controls.ts';
import { floating, halo } from '../../../framework/look/parts.ts';
import { present } from '../../../framework/look/popups.ts';

/** A reward with what the offer says of it, and what it was before. */
function description(name: string, picture: string) {
  const line = (look: string) =>
    text(`facelift_${look}`, 'title', { id: `${name}${look}`, y: look === 'Discount' ? 80 : 48, size: [560, 60], fontSize: 44 });
  return container(
    {
      id: `${name}Description`,
      states: showingOnly({
        Plain: [`${name}Plain`],
        Discount: [`${name}Discount`, `${name}Was`],
        LimitedStock: [`${name}LimitedStock`],
        RevealYourDeal: [`${name}RevealYourDeal`],
      }),
    },
    halo(320, '#fff0a0', { y: -70 }),
    sprite(picture, { y: -78, size: [180, 180], stretch: 'fit', ...floating(5) }),
    ['Plain', 'Discount', 'LimitedStock', 'RevealYourDeal'].map(line),
    crossedOut(text('', 'label', { id: `${name}WasTxt`, fontSize: 32 }), { id: `${name}Was`, y: 36 }),
  );
}

export default scene(
  'PersonalOfferFacelift/scenePersonalOfferFacelift@.object',
  present(
    { size: [700, 500], title: 'facelift_title', ground: 'purple', close: 'closeBtn' },
    container(
      { size: full },
      description('coins', 'ui/coins-6'),
      description('gems', 'ui/gem'),
      description('bonanza', 'Rewards/200333'),
      captionButton('takeBtn', 'popups_btnName_Ok', { colour: 'green', at: 'bottom', size: [260, 80] }),
    ),
  ),
);
