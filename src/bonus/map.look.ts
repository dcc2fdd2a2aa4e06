/** What the maps of machines look like. Their scenes and pictures come in one package. */

import {
  area,
  container,
  forever,
  full,
  type Look,
  par,
  row,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../engine/scenes/source.ts';
import { captionButton } from '../framework/look/buttons.ts';
import { halo, rays, veil } from '../framework/look/parts.ts';
import { card, type Theme } from '../framework/look/theme.ts';

export const picture = (name: string) => `ProgressMapsModule/${name}`;

/** Fills the screen, lying or upright, and holds all but questions and hints. */
export const wholeMap: Look = {
  id: 'map',
  size: [1240, 690],
  fit: 1,
  narrow: { size: [1240, '126%'] }, // as high as a tablet, once it is as wide
  upright: { size: [690, 1400] },
  states: {
    default: to({ alpha: 0 }),
    show: [sound('popup-open'), par(to({ alpha: [0, 1] }, 200), to({ scale: [0.85, 1] }, 420, 'spring'))],
    base: to({ alpha: 1, scale: 1 }),
    hide: to({ alpha: 0 }, 260, 'in'),
  },
};

/** The room between title and buttons on a tablet. */
export const tabletHeight = 664;
/** What lies under everything on a map; on a tablet its sides are cut off. */
export const mapPicture = (name: string): SourceNode[] => [
  sprite(picture(name), { size: full, stretch: 'pan', upright: { gone: true } }),
  sprite(picture(`${name}-upright`), { size: full, gone: true, upright: { gone: false } }),
];
export const mapGround = (name: string): SourceNode[] => [...mapPicture(name), sprite('kit/frame', { size: full, margin: -8 })];

/** An amount under its caption. */
export const plate = (theme: Theme, caption: string, id: string, fontSize: number): SourceNode =>
  container(
    { size: [260, 76] },
    card(theme, { size: full, edge: 'gold' }),
    text(caption, 'caption', { at: 'top', y: 8, size: [236, 26], fontSize: 22 }),
    text('', 'amount', { id, at: 'bottom', y: -5, size: [236, 42], fontSize }),
  );

/** Calls the player to choose. */
export const chooseTitle = (words: string, look: Look): SourceNode =>
  container(
    {
      id: 'title',
      alpha: 0,
      states: {
        default: to({ alpha: 0 }, 160),
        play: [
          par(to({ alpha: [0, 1] }, 160), to({ scale: [0.4, 1] }, 420, 'spring')),
          forever(to({ scale: 1.05 }, 600), to({ scale: 1 }, 600)),
        ],
      },
      ...look,
    },
    sprite('ui/panel-purple', { size: full, margin: [-26, -8, -26, -8] }), // houses and trees would run through the words
    text(words, 'title', { size: full, fontSize: 36 }),
  );

/** Asks above everything whether the player is sure. Its hero, 150 high, stands on the frame. */
export const confirmation = (theme: Theme, yes: string, no: string, hero?: SourceNode): SourceNode =>
  container(
    {
      id: 'confirmation',
      y: 30,
      size: [520, 250],
      hidden: true,
      states: {
        default: to({ visible: false }),
        show: [to({ visible: true }), sound('popup-open'), par(to({ alpha: [0, 1] }, 140), to({ scale: [0.6, 1] }, 360, 'spring'))],
        hide: [to({ alpha: 0 }, 160), to({ visible: false })],
      },
    },
    area('confirmationGround', { size: [4000, 4000] }),
    veil,
    card(theme, { size: full, edge: 'gold' }),
    ...(hero ? [container({ at: 'top', y: -122, size: [150, 150] }, hero)] : []),
    text('', 'title', { id: 'confirmationTxt', at: 'top', y: 34, size: [460, 90], wrap: true, fontSize: 38 }),
    row(
      { at: 'bottom', y: -26, gap: 24, size: ['own', 76] },
      captionButton('noBtn', no, { colour: 'blue', size: [200, 74] }),
      captionButton('yesBtn', yes, { size: [220, 76] }),
    ),
  );

/** Springs up over the map before the game that the player has reached. */
export const gameInfo = (title: string, width: number, thing: string, size: readonly [number, number], ...onIt: SourceNode[]): SourceNode =>
  container(
    {
      id: 'gameInfo',
      size: [width, 330],
      hidden: true,
      states: {
        default: to({ visible: false }),
        show: [to({ visible: true }), sound('win-3'), par(to({ alpha: [0, 1] }, 160), to({ scale: [0.4, 1] }, 480, 'spring')), wait(200)],
      },
    },
    halo(900, '#0a0220', { alpha: 0.8 }),
    rays(620, '#ffe46a', { alpha: 0.8 }),
    // What is written on it should be read.
    container({ size, ...(onIt.length > 0 ? { y: -42, scale: 1.4 } : { y: -30 }) }, sprite(picture(thing), { size: full }), onIt),
    text(title, 'title', { at: 'bottom', size: [width - 20, 90], fontSize: 62 }),
  );
