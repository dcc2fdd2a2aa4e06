import type { Game } from '../../engine/game/game.ts';
import type { SceneSource } from '../../engine/scenes/source.ts';
import { TextNode } from '../../engine/text/text-node.ts';
import { useScenes } from '../look/unpacked.ts';

export { kitScenes } from '../look/unpacked.ts';

Object.defineProperty(TextNode.prototype, 'paint', { value() {} });

/** Lets a game without pictures make these scenes. Gives the clips that it plays, as they come; a stopped one follows with a minus. */
export function provideScenes(game: Game, sources: readonly SceneSource[]): string[] {
  useScenes(game, sources);

  const heard: string[] = [];
  const play = (name: string) => {
    const stop = () => void heard.push(`-${name}`);
    heard.push(name);
    return { isOver: false, change() {}, stop, dispose: stop };
  };
  Object.assign(game, {
    sounds: { ...game.sounds, play, music: play, lowerMusic: () => play('low'), calmMusic: () => ({ dispose() {} }) },
  });
  return heard;
}
