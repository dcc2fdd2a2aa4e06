import { type Child, container, type Look, type SourceNode, sprite, text, toggle } from '../../engine/scenes/source.ts';
import { mark } from './buttons.ts';

const face = (ground: Child, check?: Child): SourceNode =>
  container(
    {},
    ground,
    sprite('ui/inset', { at: 'left', size: [50, 50] }),
    check,
    text('kit_share', 'label', { x: 28, size: [108, 40], fontSize: 26 }),
  );

/** On win pages, beside the main button: who ticks it tells a friend of their win. A `ground` keeps it legible above pictures. */
export const shareBox = (look: Look = {}, ground?: Child): SourceNode =>
  toggle(
    'ckx_share',
    { at: 'bottom right', y: -12, size: [170, 64], touchable: false, ...look },
    face(ground),
    face(ground, mark('check', 40, { at: 'left', x: 5 })),
  );
