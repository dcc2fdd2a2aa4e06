import { button, type Child, container, full, type Look, par, sound, type SourceNode, text, to, wait } from '../../engine/scenes/source.ts';
import { asTyped, halo } from './parts.ts';
import { card, type Theme } from './theme.ts';

/** A card of 560 by 96 that drops in with `show`, rests within that state, and rises with `hide`. */
export const toast = (...children: Child[]): SourceNode =>
  container(
    {
      id: 'toast',
      size: [560, 96],
      states: {
        show: [sound('popup-open', 0.6), par(to({ y: [-60, 0] }, 340, 'spring'), to({ alpha: [0, 1] }, 140)), wait(4500)],
        hide: par(to({ y: -40 }, 180, 'in'), to({ alpha: 0 }, 180, 'in')),
      },
    },
    children,
  );

/** Its ground, with a hero that breaks through the left edge. */
export const toastCard = (theme: Theme, ...hero: Child[]): SourceNode =>
  card(theme, { edge: 'gold' }, container({ at: 'left', x: -14, size: [124, 124] }, halo(190, theme.glow, { alpha: 0.6 }), hero));

/** A title and a line beside the hero. */
export const toastWords = (titleId: string, lineId: string, look: Look = {}): SourceNode[] => [
  text('', 'label', { id: titleId, at: 'top', size: ['100%', 42], margin: [122, 8, 20, 0], align: 'left', fontSize: 29, ...look }),
  text('', 'body', { id: lineId, at: 'bottom', size: ['100%', 40], margin: [122, 0, 20, 10], align: 'left', fontSize: 28, ...look }),
];

/** Only words, and a tap leads on: see `showNotice` of the notifications. */
export const notice = (theme: Theme, hero: Child): SourceNode =>
  toast(toastCard(theme, hero), toastWords('noticeTitleTxt', 'noticeLineTxt', asTyped), button('noticeBtn', { size: full }));
