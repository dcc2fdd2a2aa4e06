import type { Game } from '../../../src/engine/game/game.ts';
import { VideoNode } from '../../../src/engine/media/video-node.ts';
import type { SceneNode } from '../../../src/engine/nodes/node.ts';
import { TextNode } from '../../../src/engine/text/text-node.ts';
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
  void record().then((film) => (video.source = URL.createObjectURL(film)));
}

/** A ball that jumps: its colour in the left half, and in the right one where it is. */
async function record(): Promise<Blob> {
  const canvas = Object.assign(document.createElement('canvas'), { width: 320, height: 160 });
  const pen = canvas.getContext('2d', { willReadFrequently: true })!;
  const stream = canvas.captureStream(0);
  const [track] = stream.getVideoTracks() as CanvasCaptureMediaStreamTrack[];
  const recorder = new MediaRecorder(stream, { mimeType: 'video/webm;codecs=vp8' });
  const film = new Promise<Blob>((done) => recorder.addEventListener('dataavailable', ({ data }) => done(data)));
  recorder.start();
  for (let part = 0; part < 1; part += 1 / 30) {
    pen.fillStyle = '#ffd040';
    pen.fillRect(0, 0, 160, 160);
    pen.fillStyle = '#000';
    pen.fillRect(160, 0, 160, 160);
    pen.fillStyle = '#fff';
    pen.beginPath();
    pen.arc(240, 125 - Math.sin(part * Math.PI) * 90, 30, 0, 7);
    pen.fill();
    track!.requestFrame();
    await new Promise((next) => setTimeout(next, 33));
  }
  recorder.stop();
  return film;
}
