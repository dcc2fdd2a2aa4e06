import { container, type Look, type SourceNode, sprite, text, toggle } from '../../engine/scenes/source.ts';
import { mark } from './buttons.ts';

/** On win pages, beside the main button: who ticks it tells a friend of their win. */
export const shareBox = (look: Look = {}): SourceNode =>
  toggle(
    'ckx_share',
    { at: 'bottom right', y: -12, size: [170, 64], touchable: false, ...look },
    container({}, sprite('ui/inset', { at: 'left', size: [50, 50] }), text('kit_share', 'label', { x: 28, size: [108, 40], fontSize: 26 })),
    container(
      {},
      sprite('ui/inset', { at: 'left', size: [50, 50] }),
      mark('check', 40, { at: 'left', x: 5 }),
      text('kit_share', 'label', { x: 28, size: [108, 40], fontSize: 26 }),
    ),
  );
