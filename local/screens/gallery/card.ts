import {
  type Child,
  column,
  container,
  full,
  scene,
  type SceneSource,
  type SourceNode,
  sprite,
  text,
} from '../../../src/engine/scenes/source.ts';

/** One thing to see or to try, with its name above. */
export const card = (name: string, ...content: Child[]): SourceNode =>
  container(
    { size: ['100%', '100%'] },
    sprite('ui/panel-purple', { size: full }),
    text(name, 'caption', { at: 'top', y: 12, size: ['90%', 24], fontSize: 18 }),
    container({ margin: [16, 44, 16, 20] }, content),
  );

/** A page of the gallery: six cards. */
export const page = (name: string, ...cards: SourceNode[]): SceneSource =>
  scene(
    `Gallery/scene${name}.object`,
    container(
      {},
      sprite('ui/panel-blue', { size: full, margin: -20 }),
      column({ size: full, safe: true, columns: 3, gap: 16, upright: { columns: 2 } }, cards),
    ),
  );
