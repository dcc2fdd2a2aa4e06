import type { WasmVideoDecoder } from '../../src/engine/media/video-formats.ts';

/** Stands in for the decoder that a page may bring along. The browser decodes, and the game gets the frames on a canvas. */
export const videoDecoder: WasmVideoDecoder = {
  isAvailable: true,
  createPlayer() {
    const [video, canvas] = [document.createElement('video'), document.createElement('canvas')];
    const currentFrame = () => {
      if (canvas.width !== video.videoWidth || canvas.height !== video.videoHeight)
        [canvas.width, canvas.height] = [video.videoWidth, video.videoHeight];
      canvas.getContext('2d')!.drawImage(video, 0, 0);
      return canvas;
    };
    return Object.assign(video, { currentFrame });
  },
};
