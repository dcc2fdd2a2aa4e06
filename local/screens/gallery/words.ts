import type { Game } from '../../../src/engine/game/game.ts';
import { VideoNode } from '../../../src/engine/media/video-node.ts';
import type { SceneNode } from '../../../src/engine/nodes/node.ts';
import { TextNode } from '../../../src/engine/text/text-node.ts';
import ball from './ball.webm?url';
import { make } from './make.ts';
import page, { soundButton } from './words.scene.ts';

/** What is read, and what is heard. */
export function words(game: Game): void {
  const root = make(game, page);

  const counters = root.find('counters')!.all(TextNode);
  root.animate(() => {
    counters.forEach((counter, i) => (counter.number = Math.floor(game.gameTime.totalTime * (i + 1) ** 2)));
    return false;
  });

  const add = (caption: string, tapped: (node: SceneNode) => void) => {
    const row = make(game, soundButton, root.find('sounds'));
    row.id = caption;
    row.findAs(TextNode, 'caption')!.text = caption;
    row.find('btn')!.tapped.add(() => tapped(row));
  };
  add('mute', (row) => {
    game.sounds.isMuted = !game.sounds.isMuted;
    row.findAs(TextNode, 'caption')!.text = game.sounds.isMuted ? 'unmute' : 'mute';
  });
  for (const name of game.content.sounds) add(name, () => void game.sounds.play(name));

  const video = root.findAs(VideoNode, 'video')!;
  video.isMerged = true;
  video.source = location.origin + ball; // its colour in the left half, and in the right one where it is
}
