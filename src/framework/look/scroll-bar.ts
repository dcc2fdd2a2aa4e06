import { container, scene, type SceneSource, sprite } from '../../engine/scenes/source.ts';

/** The scenes of `scrollBarViews`. */
export const scrollBarScenes = (folder: string): SceneSource[] =>
  Object.entries({ Bg: 'ui/progress-track', Slider: 'ui/progress-gold' }).map(([name, picture]) =>
    scene(`${folder}/sceneScrollBar${name}.object`, container({ size: [6, 80] }, sprite(picture))),
  );
