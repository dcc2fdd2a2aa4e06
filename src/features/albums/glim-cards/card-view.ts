import { settle } from '../../../engine/layout/layout.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { colorOf } from '../../../engine/nodes/values.ts';
import type { TextNode } from '../../../engine/text/text-node.ts';
import { movingLight } from '../../../framework/motion/light.ts';
import { button, holder, label, loadView, picture, sceneView, states, type View } from '../../../framework/views/view.ts';
import { clock, countdown, timeText } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import type { Card } from './album.ts';
import { imageUrl, picturesReady, showPicture } from './images.ts';
import { type Mark, marks } from './marks.ts';
import type { CardType } from './server.ts';

/** Of the frame round a card that the player lacks. */
const DISABLED_FRAME_COLOR = '#d8bc8c';

type Paper = 'SIMPLE' | 'GOLD' | 'SHINY' | 'ACE' | 'MISSING' | 'PUZZLE';
const papers: Readonly<Partial<Record<CardType, Paper>>> = {
  GOLD: 'GOLD',
  GOLD_BONUS: 'GOLD',
  GOLD_STICKER: 'GOLD',
  SHINY: 'SHINY',
  ACE: 'ACE',
  PUZZLE: 'PUZZLE',
};
const gleams: Readonly<Partial<Record<Paper, 'GOLD' | 'SHINY'>>> = { GOLD: 'GOLD', SHINY: 'SHINY', ACE: 'GOLD' };

/** Of `cardGleam` and `cardMarks`, which other features' scenes have, too. */
export const specialParts = {
  gleam: states('gleam', 'none', 'GOLD', 'SHINY'),
  shine: holder('shine'),
  foil: holder('foil'),
  ...(Object.fromEntries(marks.map((mark) => [mark, holder(`${mark}Mark`)])) as Record<Mark, ReturnType<typeof holder>>),
};
type SpecialView = View<typeof specialParts>;

const stars = ['Stars1', 'Stars2', 'Stars3', 'Stars4', 'Stars5'] as const;
const face = {
  card: states('card', 'ShowSmallCardStatic', 'up', 'down', 'shadow', 'hover'),
  point: holder('selectionPoint'),
  paper: states('paper', 'SIMPLE', 'GOLD', 'SHINY', 'ACE', 'MISSING', 'PUZZLE'),
  front: holder('cardFront'),
  frame: holder('colorFrame'),
  image: picture('cardImage', 'fit'),
  grey: picture('greyImage', 'fit'),
  mask: picture('maskImage', 'fit'),
  name: label('nameTxt'),
  ...specialParts,
  aceLogo: states('aceLogo', 'Hide', 'ShowAceLogo'),
  blueRays: states('blueRays', 'Default', 'ShowAce'),
  duplicates: holder('duplicateBadge'),
  duplicatesText: label('duplicateBadgeTxt'),
  fresh: holder('newBadge'),
  contributor: holder('contributor'),
  contributorIcon: picture('contributorIcon'),
};
const faceOf = <const S extends 'Small' | 'Big'>(size: S) => ({
  ...face,
  stars: states('stars', `ShowHide${size}Star`, ...stars),
  starsBackground: states('starsBackground', `ShowHide${size}StarDis`, ...stars),
});

export const SmallCard = sceneView('Collectibles/SmallCard/sceneSimpleSmallCard.object', {
  ...faceOf('Small'),
  icon: button('cardIconBtn'),
  marks: states('marks', 'aboveName', 'aboveAsk'),
  silhouette: states('silhouette', 'aboveName', 'aboveAsk'),
  panel: states('cardPanel', 'HidePanel', 'ShowGetItPanel', 'ShowAskPanel'),
  ask: button('askBtn'),
  askText: label('askTxt'),
  askName: label('askNameTxt'),
});
/** What only the large one tells: how many parts of it the player has, if it can evolve. */
const bigFace = { ...faceOf('Big'), evolution: holder('evolution'), evolutionText: label('evolutionTxt') };
const bigCards = Object.fromEntries(
  (['Regular', 'Ace', 'Gold'] as const).map((kind) => [
    kind,
    sceneView(`GlimCardsVer2/CardBig${kind}/sceneGCBigCard${kind}.object`, bigFace),
  ]),
) as Record<'Regular' | 'Ace' | 'Gold', ReturnType<typeof sceneView<typeof bigFace>>>;
const bigCardOf = (type: CardType) => bigCards[type === 'ACE' ? 'Ace' : papers[type] === 'GOLD' ? 'Gold' : 'Regular'];

type SmallView = View<(typeof SmallCard)['parts']>;
type BigView = View<typeof bigFace>;

/** How a finger or a choice shows on a card. */
type CardViewState = 'UP' | 'DOWN' | 'SHADOW' | 'HOVER' | 'SHADOW_WITHOUT_POINT';
export function showCardState({ card, point, icon, ask }: SmallView, state: CardViewState): void {
  icon.enabled = ask.enabled = state !== 'SHADOW_WITHOUT_POINT';
  card.state = state === 'SHADOW_WITHOUT_POINT' ? 'shadow' : (state.toLowerCase() as 'up' | 'down' | 'shadow' | 'hover');
  point.visible = state === 'SHADOW';
}

interface CardLook {
  /** Where one is shown for each copy, as in a pack, a number on it would say too much. */
  readonly hidesCount?: boolean;
  /** Where its name stands beside it. */
  readonly hidesName?: boolean;
  /** From when on the clan may be asked for a card that is missing; without it there is nobody to ask. */
  readonly asksFrom?: number | undefined;
  /** Stickers have no frame on a card that can be turned. */
  readonly canTurn?: boolean;
  /** The clan knows already that the player lacks these. */
  readonly askedFor?: readonly number[];
  /** Cards that could also be shiny have a mark. */
  readonly showsPossibleShiny?: boolean;
}

/** Cards of other features, by what these call them. */
const marksByFeature: Readonly<Record<string, Mark>> = {
  CLAN: 'clan',
  INNER_CIRCLE: 'innerCircle',
  FUSION: 'fusion',
  DASH: 'dash',
  CLAN_BADGE: 'clanBadge',
};
export const isShiny = ({ type, shinyVersionInfo }: Card): boolean => type === 'SHINY' || (shinyVersionInfo?.count ?? 0) > 0;
function marksOf(card: Card, { showsPossibleShiny }: CardLook): Set<Mark | undefined> {
  const { isAvailable, isLimited, comesOnFoil, setType, externalCardType, isEvolutionCard, evolutionCardPartCount } = card;
  return new Set([
    isLimited ? 'limited' : undefined,
    showsPossibleShiny && isAvailable && comesOnFoil && !isShiny(card) ? 'possibleShiny' : undefined,
    setType === 'CLAN' ? 'clan' : undefined,
    marksByFeature[externalCardType],
    isAvailable && isEvolutionCard && evolutionCardPartCount > 0 ? 'fusion' : undefined,
  ]);
}

export const paperOf = (card: Card): Paper => (isShiny(card) ? 'SHINY' : (papers[card.type] ?? 'SIMPLE'));

/** Gold and foil catch the light, and small signs tell the rest. */
export function showSpecial(host: Host, view: SpecialView, card: Card, look: CardLook = {}, gleam = gleams[paperOf(card)]): void {
  view.gleam.state = (card.isAvailable && gleam) || 'none';
  if (view.gleam.state !== 'none')
    host.get(movingLight).fallOn(view.gleam, [
      { node: view.shine, reach: 0.7 },
      { node: view.foil, reach: 0.2 },
    ]);
  const shown = marksOf(card, look);
  for (const mark of marks) view[mark].hidden = card.type === 'PUZZLE' || !shown.has(mark);
}

/** What all sizes have in common. */
function fillFace(host: Host, view: SmallView | BigView, card: Card, size: 'small' | 'large', look: CardLook): void {
  const { isAvailable, type, contributorIconUrl, animationType } = card;
  const { hidesCount = false, hidesName = false, canTurn = false } = look;
  const paper = paperOf(card);
  const url = imageUrl(host, card.imageUrl, size);
  const hasSilhouette = !isAvailable && type !== 'ACE';
  view.image.node.hidden = !isAvailable;
  view.grey.node.hidden = !hasSilhouette;
  showPicture(view.image, isAvailable ? url : '');
  showPicture(view.grey, hasSilhouette ? url : '');
  view.paper.state = type === 'PUZZLE' ? 'PUZZLE' : isAvailable ? paper : 'MISSING';
  view.front.visible = isAvailable && type !== 'PUZZLE';
  const isMissingAce = type === 'ACE' && !isAvailable;
  view.name.text = hidesName || type === 'PUZZLE' || (isMissingAce && size === 'small') ? '' : card.name; // there it says how to get it
  view.name.color = colorOf(isAvailable ? '#ffffff' : '#66421a');
  view.frame.hidden = type === 'PUZZLE' || (canTurn && (type === 'STICKER' || type === 'GOLD_STICKER'));
  view.frame.color = colorOf(card.frameColor || DISABLED_FRAME_COLOR);
  showSpecial(host, view, card, look, gleams[paper] ?? (size === 'large' && animationType ? 'GOLD' : undefined));
  view.blueRays.state = type === 'ACE' ? 'ShowAce' : 'Default';
  view.mask.picture = isAvailable ? imageUrl(host, card.maskImageUrl, size) : '';
  view.contributor.hidden = !contributorIconUrl;
  view.contributorIcon.picture = contributorIconUrl;
  view.aceLogo.state = isMissingAce ? 'ShowAceLogo' : 'Hide';
  view.duplicates.visible = isAvailable && type !== 'PUZZLE' && card.count > 1 && !hidesCount;
  view.duplicatesText.text = `×${card.count}`;
  view.fresh.visible = card.isNew && type !== 'PUZZLE';
}

/** Those of a clan's set are blue: gold, turned so far round the rainbow. */
function colourStars({ stars }: SmallView | BigView, { setType }: Card): void {
  const hue = setType === 'CLAN' ? 165 : 0;
  if (stars.hue !== hue) stars.hue = hue;
}
const starsOf = ({ rareness, type }: Card) => (type === 'PUZZLE' ? undefined : stars[Math.min(rareness, stars.length) - 1]);

export function showSmallCard(host: Host, view: SmallView, card: Card, look: CardLook = {}): void {
  fillFace(host, view, card, 'small', look);
  const shown = starsOf(card);
  view.card.state = 'ShowSmallCardStatic';
  colourStars(view, card);
  view.stars.state = (card.isAvailable && shown) || 'ShowHideSmallStar';
  view.starsBackground.state = (!card.isAvailable && shown) || 'ShowHideSmallStarDis';
  const isAbsent = !card.isAvailable && card.type !== 'PUZZLE';
  const { asksFrom } = look;
  const mayAsk = isAbsent && asksFrom !== undefined && card.tradingChannels.includes('CLAN_WALL');
  view.panel.state = isAbsent && card.type === 'ACE' ? 'ShowGetItPanel' : mayAsk ? 'ShowAskPanel' : 'HidePanel';
  view.marks.state = view.silhouette.state = mayAsk ? 'aboveAsk' : 'aboveName';
  if (!mayAsk) return;
  [view.askName.text, view.name.text] = [view.name.text, '']; // the button stands where the name was
  showAskTime(host, view.ask, view.askText, asksFrom, look.askedFor?.includes(card.id));
}

/** A button that can be used again from a moment on; until then it tells how long that is, or that this card has been asked for. */
export function showAskTime(host: Host, ask: SceneNode, askText: TextNode, asksFrom: number, isAskedFor = false): void {
  const ready = () => {
    ask.enabled = !isAskedFor;
    askText.text = words(host, isAskedFor ? 'card_asked' : 'card_ask');
  };
  if (isAskedFor || clock.now() >= asksFrom) return ready();
  ask.enabled = false;
  countdown(host, { to: () => asksFrom, tick: (left) => void (askText.text = timeText(left)), done: ready });
}

function showBigCard(host: Host, view: BigView, card: Card, look: CardLook = {}): void {
  fillFace(host, view, card, 'large', look);
  if (card.isAvailable) {
    // The small one is there already where the player has tapped the card.
    const small = imageUrl(host, card.imageUrl, 'small');
    const fine = imageUrl(host, card.imageUrl, 'large');
    view.image.picture = small;
    host.start(async (me) => {
      await picturesReady(me, [fine]);
      if (!(await me.wait(view.image.load(fine)))) view.image.picture = small;
    });
  }
  const shown = starsOf(card);
  colourStars(view, card);
  view.stars.state = (card.isAvailable && shown) || 'ShowHideBigStar';
  view.starsBackground.state = (!card.isAvailable && shown) || 'ShowHideBigStarDis';
  const { isAvailable, isEvolutionCard, evolutionCardPartCount: parts } = card;
  view.evolution.visible = isAvailable && isEvolutionCard && parts > 0;
  view.evolutionText.text = `×${parts}`;
}

const isOnButton = (node: SceneNode): boolean => node.touch?.presses === true || (node.parent !== undefined && isOnButton(node.parent));

/** A small card in a node of any screen. Gives its root, which may be scaled. */
export async function drawCard(host: Host, into: SceneNode, card: Card, look?: CardLook): Promise<SceneNode> {
  const { view, root } = await loadView(host, SmallCard);
  showSmallCard(host, view, card, look);
  // On a button the card is only looked at, and a tap on it means the button.
  if (isOnButton(into)) view.icon.acceptTouch = false;
  into.add(root);
  settle(root.game); // whoever fits it into a place needs its size
  return root;
}
export async function drawBigCard(host: Host, into: SceneNode, card: Card, look?: CardLook): Promise<SceneNode> {
  const { view, root } = await loadView(host, bigCardOf(card.type));
  showBigCard(host, view, card, look);
  into.add(root);
  return root;
}
