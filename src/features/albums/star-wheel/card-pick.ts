/** A card of which the player picks copies to give up: what it is, and how it looks with its buttons. */

import { colorOf } from '../../../engine/nodes/values.ts';
import { button, holder, label, optional, picture, sceneView, states, type ViewOf } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { type Card, type CardType, isFirstGeneration } from '../glim-cards/api.ts';
import { CardSelectionItemModel, imageUrl, paperOf, showPicture, showSpecial, specialParts } from '../glim-cards/kit/api.ts';

/** It is counted down while copies of it are picked. */
type SpendableCard = Omit<Card, 'count'> & {
  count: number;
  readonly isPuzzleCard: boolean;
  readonly isV2Card: boolean;
  readonly isGold: boolean;
};
export type CardPick = CardSelectionItemModel<SpendableCard>;

const gold: ReadonlySet<CardType> = new Set(['GOLD', 'GOLD_BONUS', 'GOLD_STICKER']);

/** `spares`: so many copies may be given up; the one that stays is not among them. */
export function pickOf(card: Card, spares: number, benefitPercent = 0, starsMultiplier = 1): CardPick {
  const { type, albumId } = card;
  const kinds = { isPuzzleCard: type === 'PUZZLE', isV2Card: !isFirstGeneration(albumId), isGold: gold.has(type) };
  return new CardSelectionItemModel({ ...card, ...kinds, count: spares + 1 }, benefitPercent, starsMultiplier);
}

const starGroups = ['OneStar', 'TwoStars', 'ThreeStars', 'FourStars', 'FiveStars'] as const;

export const PickCard = sceneView('Collectibles/SmallCard/sceneCraftingSelectionSmallCard.object', {
  card: button('CardIconBtn'),
  paper: states('background', 'SIMPLE', 'GOLD', 'SHINY', 'ACE'),
  blueRays: states('BlueRays', 'Default', 'ShowAce'),
  aceLogo: holder('AceLogo'),
  aceAnimation: states('AceLogoAnimation', 'HideAceLogo', 'ShowAceLogo'),
  frame: holder('ColorFrame'),
  icon: picture('IconContainer', 'fit'),
  OneStar: holder('OneStar'),
  TwoStars: holder('TwoStars'),
  ThreeStars: holder('ThreeStars'),
  FourStars: holder('FourStars'),
  FiveStars: holder('FiveStars'),
  name: label('NameCard'),
  dimming: holder('dimming'),
  count: label('CountTxt'),
  minus: button('MinusBtn'),
  plus: button('PlusBtn'),
  spares: holder('duplicate'),
  sparesText: label('SendNumber'),
  aceIndication: holder('aceIndication'),
  multiplier: label('multiplierTxt'),
  goldIndication: holder('goldIndication'),
  ...specialParts,
  worth: optional(label('worthTxt')),
  superStars: optional(holder('superStars')),
});

/** Which buttons can still do something, and how many copies are left and picked. */
function updateCraftButtons(view: ViewOf<typeof PickCard>, { selectedCardCount, beginCardCount }: CardPick): void {
  const left = beginCardCount - selectedCardCount;
  view.minus.enabled = selectedCardCount > 0;
  view.plus.enabled = view.card.enabled = left > 0;
  view.dimming.visible = beginCardCount === 0; // one that is picked whole stays as bright as the others
  view.count.text = String(selectedCardCount);
  view.spares.visible = left > 0;
  view.sparesText.text = String(left);
}

function updateCardType(view: ViewOf<typeof PickCard>, { cardModel: { type }, multiplierText, hasGoldIndication }: CardPick): void {
  view.blueRays.state = type === 'ACE' ? 'ShowAce' : 'Default';
  view.aceLogo.visible = type === 'ACE';
  view.aceIndication.visible = multiplierText !== '';
  view.multiplier.text = multiplierText;
  view.goldIndication.visible = hasGoldIndication;
  view.aceAnimation.state = 'HideAceLogo';
}

/** `stars`: what one copy is worth. */
export function showPick(
  host: Host,
  view: ViewOf<typeof PickCard>,
  pick: CardPick,
  { stars, isSuper = false }: { readonly stars: number; readonly isSuper?: boolean },
): void {
  const { name, rareness, frameColor, imageUrl: url } = pick.cardModel;
  view.name.text = name;
  view.paper.state = paperOf(pick.cardModel) as 'SIMPLE';
  view.frame.color = colorOf(frameColor || '#ffbe1c');
  showPicture(view.icon, imageUrl(host, url, 'small'));
  starGroups.forEach((group, i) => (view[group].visible = i + 1 === Math.min(rareness, starGroups.length)));
  if (view.worth) view.worth.text = String(stars);
  if (view.superStars) view.superStars.visible = isSuper;
  showSpecial(host, view, pick.cardModel);
  updateCardType(view, pick);
  updateCraftButtons(view, pick);
}
