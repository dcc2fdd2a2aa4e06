/*
 * Puts a stream's picture on the page above the game, either by setting its element in the place
 * of a video on the page or by copying its frames to a canvas in each `show`. The video is looked
 * for first, and without either the caller gets undefined. Both ways share `laidOver`, which turns
 * a node's bounds into fixed page coordinates and keeps the element's inline style, so that
 * `dispose` can restore it.
 */
import { Category, logger } from '../../runtime/log.ts';
import type { Disposable } from '../../runtime/signal.ts';
import type { SceneNode } from '../nodes/node.ts';
import { MediaSettings } from './video-formats.ts';

const log = logger('Video', Category.RESOURCES);

export const [DEFAULT_ALT_VIDEO_TAG_ID, DEFAULT_ALT_CANVAS_TAG_ID] = ['altVideoOutput', 'altCanvasOutput'];

/** Shows a stream whose frames the game may not read. */
export interface AltVideoOutput extends Disposable {
  /** Lays it over the node. Called in every frame. */
  show(node: SceneNode): void;
}

/** Where the page keeps a video element for that, the stream takes its place; where it keeps a canvas, it is drawn there. */
export function altOutputFor(stream: HTMLVideoElement): AltVideoOutput | undefined {
  const ids = [DEFAULT_ALT_VIDEO_TAG_ID, `${DEFAULT_ALT_VIDEO_TAG_ID}_html5_api`];
  const given = MediaSettings.altVideoStreamingOutput;
  const video = (given ? [given] : ids.map((id) => document.getElementById(id))).find((element) => element instanceof HTMLVideoElement);
  if (video) {
    log.debug('Found alternative video-element for display a stream');
    // For a video in a player the grandparent is moved instead of the parent. Another id than the
    // default is enough to count as one.
    const isInPlayer = 'player' in video || 'playerId' in video || video.id !== DEFAULT_ALT_VIDEO_TAG_ID;
    const shown = (isInPlayer ? video.parentElement?.parentElement : video.parentElement) ?? stream;
    Object.assign(stream.style, { width: '100%', height: '100%', objectFit: 'fill' });
    video.replaceWith(stream);
    // Moving the body would squeeze the whole page into the node's place, so the stream is then
    // moved on its own.
    const output = laidOver(shown === document.body ? stream : shown);
    return { show: output.show, dispose: () => (output.dispose(), stream.replaceWith(video)) };
  }
  const canvas = given ?? document.getElementById(DEFAULT_ALT_CANVAS_TAG_ID);
  if (!(canvas instanceof HTMLCanvasElement)) return undefined;
  log.debug('Found alternative canvas-element for display a stream');
  const pen = canvas.getContext('2d');
  if (!pen)
    return void log.warn(
      `Cannot get 2d-context from alternative canvas element '${canvas.id}'. Posibly webgl-context was got from this canvas earlier.`,
    );
  Object.assign(canvas, { width: stream.videoWidth, height: stream.videoHeight });
  const output = laidOver(canvas);
  return { show: (node) => (output.show(node), pen.drawImage(stream, 0, 0, canvas.width, canvas.height)), dispose: output.dispose };
}

function laidOver(element: HTMLElement): { show(this: void, node: SceneNode): void; dispose(this: void): void } {
  const { style } = element;
  const before = style.cssText;
  return {
    show(node) {
      const { x, y, width, height } = node.bounds();
      const page = [...document.querySelectorAll('canvas')]
        .find((canvas) => canvas !== element && canvas.id !== DEFAULT_ALT_CANVAS_TAG_ID)!
        .getBoundingClientRect();
      // A canvas 960 px wide for a screen of 1920 gives 0.5: a node at x = 200 lies 100 px from
      // the canvas's left edge. The width sets the scale for both axes.
      const scale = page.width / node.game.screen.width;
      const place = `left:${page.left + x * scale}px;top:${page.top + y * scale}px;width:${width * scale}px;height:${height * scale}px`;
      style.cssText = `display:${node.row > 0 ? 'block' : 'none'};position:fixed;z-index:1;pointer-events:none;${place}`;
    },
    dispose: () => void (style.cssText = before),
  };
}
