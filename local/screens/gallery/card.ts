import { type Child, container, full, type SourceNode, sprite, text } from '../../../src/engine/scenes/source.ts';

/** One thing to see or to try, with its name above. */
export const card = (name: string, ...content: Child[]): SourceNode =>
  container(
    { size: ['100%', '100%'] },
    sprite('ui/panel-purple', { size: full }),
    text(name, 'caption', { at: 'top', y: 12, fontSize: 18 }),
    container({ margin: [16, 44, 16, 16] }, content),
  );
