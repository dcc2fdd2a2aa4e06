import {
  button,
  column,
  container,
  forever,
  full,
  holder,
  looks,
  row,
  scene,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { roundButton } from '../../../framework/look/buttons.ts';
import { halo } from '../../../framework/look/parts.ts';
import { cardGleam, cardMarks } from '../glim-cards/look/api.ts';

const papers = ['SIMPLE', 'GOLD', 'SHINY', 'ACE'];
const starGroups = ['OneStar', 'TwoStars', 'ThreeStars', 'FourStars', 'FiveStars'];

const stars = (id: string, count: number): SourceNode =>
  row(
    { id, at: 'top', y: 13, size: ['own', 22], gap: -2 },
    Array.from({ length: count }, () => sprite('ui/star', { size: [22, 22] })),
  );

/** A spare card, and below it what the player does with its copies. */
export default scene(
  'Collectibles/SmallCard/sceneCraftingSelectionSmallCard.object',
  container(
    { id: 'CardContainer', size: [164, 262] },
    container(
      { id: 'CardState', at: 'top', size: [164, 200] },
      container(
        { id: 'BlueRays', states: { Default: visible('aceRays', false), ShowAce: visible('aceRays') }, state: 'Default' },
        halo(250, '#6ad4ff', { id: 'aceRays', alpha: 0.8 }),
      ),
      button(
        'CardIconBtn',
        { size: full },
        looks(
          { id: 'background', size: full },
          Object.fromEntries(papers.map((paper) => [paper, sprite(`GlimCards/Card/paper-${paper}`, { size: full })])),
        ),
        sprite('GlimCards/Card/ground', { id: 'ColorFrame', size: full }),
        sprite('GlimCards/Card/beams', { size: full }),
        holder(
          'IconContainer',
          { margin: [25, 34, 25, 48] },
          sprite('GlimCards/Card/emblem', { size: ['74%', '74%'], stretch: 'fit', alpha: 0.7 }),
        ),
        cardGleam(164),
        starGroups.map((id, i) => stars(id, i + 1)),
        text('', 'caption', { id: 'NameCard', at: 'bottom', y: -14, size: [134, 30] }),
        column({ at: 'top left', x: -5, y: 36, size: [32, 'own'], gap: -3 }, cardMarks(32)),
        container(
          { id: 'AceLogo', at: 'top left', x: -16, y: -14, size: [44, 44] },
          sprite('GlimCards/Card/ace', {
            id: 'AceLogoAnimation',
            size: full,
            states: {
              HideAceLogo: to({ angle: 0 }),
              ShowAceLogo: forever(wait(2200), ...[9, -9, 6, -6, 0].map((angle) => to({ angle }, 70, 'linear'))),
            },
          }),
        ),
        sprite('GlimCards/Card/ground', { id: 'dimming', size: full, tint: '#12022e', alpha: 0.5 }),
      ),
      container(
        { id: 'aceIndication', at: 'top right', x: 8, y: -8, size: [58, 58], angle: 8 },
        sprite('ui/burst-red', { size: full }),
        text('', 'label-burst', { id: 'multiplierTxt', size: full, margin: 9 }),
      ),
      container(
        { id: 'goldIndication', at: 'right', x: 12, y: 8, size: [52, 52] },
        sprite('ui/burst-gold', { size: full }),
        sprite('ui/coin', { size: [30, 30] }),
      ),
      container(
        { at: 'bottom left', x: 0, y: -48, size: [72, 34] },
        sprite('ui/badge-blue', { size: full }),
        row({ size: ['own', 34], gap: 3 }, sprite('ui/star', { size: [24, 24] }), text('', 'badge', { id: 'worthTxt', fontSize: 22 })),
        sprite('ui/star', { id: 'superStars', at: 'top left', x: -10, y: -34, size: [44, 44], hue: 200, hidden: true }),
      ),
      container(
        { id: 'duplicate', at: 'bottom right', x: 0, y: -46, size: [50, 42] },
        sprite('ui/badge-green', { size: full }),
        text('', 'badge', { id: 'SendNumber', fontSize: 28 }),
      ),
    ),
    container(
      { id: 'BottomPanel', at: 'bottom', size: [164, 56] },
      sprite('ui/field', { size: full, margin: [20, 5, 20, 5] }),
      roundButton('MinusBtn', 'minus', { colour: 'blue', at: 'left', x: -2, size: 54 }),
      text('', 'label', { id: 'CountTxt', size: [50, 40], fontSize: 30 }),
      roundButton('PlusBtn', 'plus', { colour: 'green', at: 'right', x: 2, size: 54 }),
    ),
  ),
);
