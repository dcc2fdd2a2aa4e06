import type { Game } from '../../../src/engine/game/game.ts';
import { ListNode } from '../../../src/engine/input/list.ts';
import { fills } from '../../../src/engine/layout/layout.ts';
import { VideoNode } from '../../../src/engine/media/video-node.ts';
import type { SceneNode } from '../../../src/engine/nodes/node.ts';
import { compileScene } from '../../../src/engine/scenes/compile.ts';
import { SceneFile } from '../../../src/engine/scenes/scene-file.ts';
import type { SceneSource } from '../../../src/engine/scenes/source.ts';
import { TextNode } from '../../../src/engine/text/text-node.ts';
import page, { soundButton } from './words.scene.ts';

/** What is read, and what is heard. */
export function words(game: Game): void {
  const file = (source: SceneSource) => new SceneFile(compileScene(source), source.path);
  const root = file(page).create(game);
  game.screen.add(root);

  const counters = root.find('counters')!.all(TextNode);
  root.animate(() => {
    counters.forEach((counter, i) => (counter.number = Math.floor(game.gameTime.totalTime * (i + 1) ** 2)));
    return false;
  });

  const list = root.findAs(ListNode, 'sounds')!;
  const button = file(soundButton);
  const add = (caption: string, tapped: (node: SceneNode) => void) => {
    const row = button.create(game);
    row.id = caption;
    row.findAs(TextNode, 'caption')!.text = caption;
    row.find('btn')!.tapped.add(() => tapped(row));
    list.add(row);
  };
  add('mute', (row) => {
    game.sounds.isMuted = !game.sounds.isMuted;
    row.findAs(TextNode, 'caption')!.text = game.sounds.isMuted ? 'unmute' : 'mute';
  });
  for (const name of game.content.sounds) add(name, () => void game.sounds.play(name));

  const video = new VideoNode(game);
  video.layout = fills;
  root.find('video')!.add(video);
  void record().then((film) => {
    video.source = URL.createObjectURL(film);
    video.play(true);
  });
}

/** A ball that jumps, on a transparent ground. */
async function record(): Promise<Blob> {
  const canvas = Object.assign(document.createElement('canvas'), { width: 160, height: 160 });
  const pen = canvas.getContext('2d', { willReadFrequently: true })!;
  const stream = canvas.captureStream(0);
  const [track] = stream.getVideoTracks() as CanvasCaptureMediaStreamTrack[];
  const recorder = new MediaRecorder(stream, { mimeType: 'video/webm;codecs=vp8' });
  const film = new Promise<Blob>((done) => recorder.addEventListener('dataavailable', ({ data }) => done(data)));
  recorder.start();
  for (let part = 0; part < 1; part += 1 / 30) {
    pen.clearRect(0, 0, 160, 160);
    pen.fillStyle = '#ffd040';
    pen.beginPath();
    pen.arc(80, 130 - Math.sin(part * Math.PI) * 100, 30, 0, 7);
    pen.fill();
    track!.requestFrame();
    await new Promise((next) => setTimeout(next, 33));
  }
  recorder.stop();
  return film;
}
