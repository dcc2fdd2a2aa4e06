/** What a card looks like in every size: for scenes. `card-view.ts` fills it. */

import {
  button,
  type Child,
  clip,
  container,
  forever,
  full,
  holder,
  type Look,
  looks,
  row,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { badge, glint, halo } from '../../../framework/look/parts.ts';
import { tick } from '../../../framework/look/tiles.ts';
import { marks } from './marks.ts';

const kinds = ['SIMPLE', 'GOLD', 'SHINY', 'ACE'] as const;
const most = 5;

/** So many stars beside each other; the event `hidden` shows none of them. */
function starRow(id: string, hidden: string, size: number, picture = 'ui/star'): SourceNode {
  const shown = (count: number) => Array.from({ length: most }, (_, i) => visible(`${id}${i}`, i < count));
  return row(
    {
      id,
      at: 'top',
      y: size * 0.62,
      size: ['own', size],
      gap: size * -0.06,
      states: Object.fromEntries([[hidden, shown(0)], ...Array.from({ length: most }, (_, i) => [`Stars${i + 1}`, shown(i + 1)])]),
    },
    Array.from({ length: most }, (_, i) => sprite(picture, { id: `${id}${i}`, size: [size, size] })),
  );
}

const nothing = container({});

/** Signs of what is special about a card, for a row or a column. */
export const cardMarks = (size: number): SourceNode[] =>
  marks.map((mark) => sprite(`GlimCards/Card/mark-${mark}`, { id: `${mark}Mark`, size: [size, size] }));

/** In an album many gleam at once: there only the light moves what shines. One in the hand also gleams by itself. */
export function cardGleam(width: number, isInHand = false): SourceNode {
  const unit = width / 164;
  const shine = (look: Look) => sprite('GlimCards/Card/shine', { size: [width * 0.6, '100%'], blend: 'add', ...look });
  const sweep = { sweep: forever(to({ x: [-width, width * 1.1] }, 1100, 'linear'), wait(3400)) };
  return looks(
    { id: 'gleam', size: full },
    {
      none: nothing,
      GOLD: clip(
        { margin: 8 * unit },
        shine({ id: 'shine', x: -width * 0.12, alpha: 0.24 }),
        isInHand && shine({ at: 'left', alpha: 0.5, states: sweep, state: 'sweep' }),
      ),
      SHINY: clip(
        { margin: 8 * unit },
        sprite('GlimCards/Card/foil', { id: 'foil', size: ['150%', '100%'], blend: 'screen', alpha: 0.5 }),
        isInHand
          ? glint(46 * unit, { at: 'top right', x: -4, y: 20 * unit }, 2600)
          : sprite('fx/glint', { at: 'top right', x: -6, y: 22 * unit, size: [30 * unit, 30 * unit] }),
      ),
    },
  );
}
/** Until the picture has come. */
const emblem = (look: Look = {}) => sprite('GlimCards/Card/emblem', { size: ['74%', '74%'], stretch: 'fit', ...look });

interface Additions {
  /** Round the card, below what tells that it is new. */
  readonly frame?: Child;
  /** Stands on it, and can be tapped by itself. */
  readonly panel?: Child;
}

/** As high as 1.22 times its width. `big` says how the events of its stars are called. */
export function cardFace(width: number, { frame, panel }: Additions): SourceNode {
  const [height, unit] = [Math.round(width * 1.22), width / 164];
  const inner = 8 * unit;
  const big = width > 250 ? 'Big' : 'Small';
  const moving: Look = {
    id: 'card',
    size: full,
    state: 'up',
    states: {
      ShowSmallCardStatic: [to({ scale: 1 }), visible('cardShade', false)],
      up: [to({ scale: 1 }, 140, 'spring'), visible('cardShade', false)],
      down: to({ scale: 0.96 }, 60),
      hover: to({ scale: 1.04 }, 120),
      shadow: [to({ scale: 1 }), visible('cardShade')],
    },
  };
  /** The large card is looked at. What it lies on may be a button, such as the one that turns it. */
  const ground = (...children: Child[]) =>
    big === 'Big' ? container({ size: full }, ...children) : button('cardIconBtn', { size: full }, ...children);
  // Whoever shows a card may scale it, while its own states move what is in it.
  return container(
    { size: [width, height] },
    container(
      moving,
      ground(
        looks(
          { id: 'paper', size: full },
          {
            ...Object.fromEntries(kinds.map((kind) => [kind, sprite(`GlimCards/Card/paper-${kind}`, { size: full })])),
            MISSING: sprite('GlimCards/Card/missing', { size: full }),
            PUZZLE: nothing,
          },
        ),
        container(
          { id: 'cardFront' },
          sprite('GlimCards/Card/ground', { id: 'colorFrame', size: full }),
          sprite('GlimCards/Card/beams', { size: full }),
        ),
        container(
          { id: 'blueRays', states: { Default: visible('aceLight', false), ShowAce: visible('aceLight') }, state: 'Default' },
          halo(width, '#8ae4ff', { id: 'aceLight', blend: 'add', alpha: 0.6 }),
        ),
        container(
          { margin: [width * 0.15, height * 0.17, width * 0.15, height * 0.24] },
          holder('cardImage', {}, emblem({ alpha: 0.7 })),
          container(
            // A small one leaves room for the name, and for the button that asks for the card.
            { id: 'silhouette', states: { aboveName: to({ scale: 0.84, y: 4 * unit }), aboveAsk: to({ scale: 0.64, y: -21 * unit }) } },
            holder('greyImage', { tint: '#000000', alpha: 0.26 }, emblem()),
          ),
          holder('maskImage'),
        ),
        row(
          {
            id: 'marks',
            at: 'bottom left',
            x: 2 * unit,
            y: -42 * unit,
            gap: -4 * unit,
            size: ['own', 34 * unit],
            states: { aboveName: to({ y: 0 }), aboveAsk: to({ y: -46 * unit }) },
          },
          cardMarks(34 * unit),
        ),
        container(
          { id: 'contributor', at: 'top right', x: 8 * unit, y: -8 * unit, size: [48 * unit, 48 * unit] },
          sprite('kit/disc', { id: 'contributorMask', size: full, margin: 2 }),
          holder('contributorIcon', { mask: 'contributorMask' }),
          sprite('kit/ring', { size: full }),
        ),
        text('', 'caption', {
          id: 'nameTxt',
          at: 'bottom',
          y: -inner - 7 * unit,
          size: [width - 4.4 * inner, 30 * unit],
          fontSize: Math.round(22 * unit),
        }),
        cardGleam(width, big === 'Big'),
        starRow('stars', `ShowHide${big}Star`, 23 * unit),
        starRow('starsBackground', `ShowHide${big}StarDis`, 23 * unit, 'ui/star-empty'),
        looks(
          {
            id: 'aceLogo',
            ...(big === 'Big' ? { y: 14 * unit, size: [122 * unit, 122 * unit] } : { y: -6 * unit, size: [84 * unit, 84 * unit] }),
          },
          {
            Hide: nothing,
            ShowAceLogo: sprite('GlimCards/Card/ace', {
              size: full,
              states: { shakes: forever(wait(2600), ...[9, -9, 6, -6, 0].map((angle) => to({ angle }, 70, 'linear'))) },
              state: 'shakes',
            }),
          },
        ),
        sprite('GlimCards/Card/ground', { id: 'cardShade', size: full, tint: '#12022e', alpha: 0.14, hidden: true }),
        frame,
        container(
          { id: 'selectionPoint', hidden: true },
          sprite('kit/highlight', { size: full, margin: -4 * unit, tint: '#ffd040' }),
          tick(42 * unit, { at: 'top right', x: 15 * unit, y: -16 * unit }),
        ),
        badge(
          'duplicateBadge',
          '×2',
          { at: 'bottom right', x: 9 * unit, y: -40 * unit, size: [44, 30], scale: Math.max(1, unit * 0.9), hidden: true },
          'blue',
        ),
        badge(
          'newBadge',
          'card_new',
          { at: 'top left', x: -10 * unit, y: -15 * unit, size: [58, 28], scale: Math.max(1, unit * 0.9), hidden: true },
          'green',
        ),
      ),
      panel,
    ),
  );
}
