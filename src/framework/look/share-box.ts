import { type Child, container, full, type Look, type SourceNode, sprite, text, toggle } from '../../engine/scenes/source.ts';
import { mark } from './buttons.ts';

const face = (check?: Child): SourceNode =>
  container(
    {},
    sprite('ui/panel-purple', { size: full, margin: -6 }),
    sprite('ui/inset', { at: 'left', size: [50, 50] }),
    check,
    text('kit_share', 'label', { x: 26, size: [92, 40], fontSize: 26 }),
  );

/** On win pages, beside the main button: who ticks it tells a friend of their win. */
export const shareBox = (look: Look = {}): SourceNode =>
  toggle(
    'ckx_share',
    { at: 'bottom right', y: -12, size: [156, 64], touchable: false, ...look },
    face(),
    face(mark('check', 40, { at: 'left', x: 5 })),
  );
