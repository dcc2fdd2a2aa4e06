/*
 * Builds the scenes in which a single card is shown: one small card and a big one for each of
 * three kinds. All of them wrap `cardFace`, and differ in its number and in what they add to it, a
 * panel for the small one and a hidden frame for the big ones.
 */
import { container, full, looks, row, scene, sprite, text } from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { card, themes } from '../../../framework/look/theme.ts';
import { cardFace } from './card-face.ts';

/**
 * An empty container, so that `HidePanel` is a look like the other two, but draws nothing.
 */
const nothing = container({});
const small = scene(
  'Collectibles/SmallCard/sceneSimpleSmallCard.object',
  cardFace(164, {
    panel: looks(
      { id: 'cardPanel', at: 'bottom', y: 12, size: [132, 46] },
      {
        HidePanel: nothing,
        ShowGetItPanel: container(
          { y: -26 },
          sprite('ui/field', { size: full }),
          text('card_get_it', 'label-small', { size: full, margin: [10, 2, 10, 4] }),
        ),
        ShowAskPanel: container(
          { y: -17 },
          text('', 'caption', { id: 'askNameTxt', at: 'top', y: -36, size: [140, 28], fontSize: 22, tint: '#66421a' }),
          captionButton('askBtn', 'card_ask', { size: [132, 46], textId: 'askTxt', colour: 'blue', fontSize: 21 }),
        ),
      },
    ),
  }),
);

/** A card that evolves wears a frame of its own, with the number of its parts. */
const evolution = container(
  { id: 'evolution', hidden: true },
  sprite('kit/card-edge', { size: full, margin: -10 }),
  card(themes.candy, { edge: 'gold', at: 'top', x: 34, y: -50, size: [170, 72] }),
  row(
    { at: 'top', x: 34, y: -45, size: ['own', 62], gap: 4 },
    sprite('GlimCards/Card/mark-fusion', { size: [62, 62] }),
    text('', 'amount', { id: 'evolutionTxt', fontSize: 40 }),
  ),
);
/**
 * The kind goes only into the path, twice: `Ace` gives
 * `GlimCardsVer2/CardBigAce/sceneGCBigCardAce.object`. The face and `evolution` are the same for
 * all three.
 */
const big = ['Regular', 'Ace', 'Gold'].map((kind) =>
  scene(`GlimCardsVer2/CardBig${kind}/sceneGCBigCard${kind}.object`, cardFace(330, { frame: evolution })),
);

export default [small, ...big];
