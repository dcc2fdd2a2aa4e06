import type { Item, Layer, Size } from './display.ts';
import type { Picture } from './pictures.ts';

/** A picture that covers the screen; upright ones have their own. */
export const full = ({ width, height }: Size, picture: 'splash' | 'login'): Item => ({
  picture: height > width ? `${picture}-upright` : picture,
  x: width / 2,
  y: height / 2,
  height: Math.max(height, (width * 9) / 20), // some phones are longer than the picture
});

export const splashLayer: Layer = (screen) => [full(screen, 'splash')];

/** That of an event of the last session. */
export const rememberedSplashLayer: Layer = (screen) => [{ ...full(screen, 'splash'), picture: 'remembered-splash' }];

/** Dims what lies below, and keeps touches from it. */
export const dimmed = ({ width, height }: Size): Item => ({ picture: 'overlay', x: 0, y: 0, anchor: [0, 0], width, height });

const dotFrames = 51;

/** "Loading", with all its dots at first, then with one, two, three and none in turn. */
export function loadingLayer(): Layer {
  let frames = 0;
  return (screen, sizeOf) => {
    const step = Math.floor(frames++ / dotFrames);
    const dots = step === 0 ? 3 : step % 4;
    const [text, dot] = [sizeOf('loading'), sizeOf('dot')];
    const y = (screen.height * 11) / 12;
    const right = (screen.width + text.width) / 2 - 14; // the picture has room at its sides
    return [
      { picture: 'loading', x: screen.width / 2, y, isLoose: true },
      ...Array.from({ length: dots }, (_, i): Item => ({
        picture: 'dot',
        x: right + (i + 0.5) * dot.width,
        y: y + text.height / 2 - 12,
        isLoose: true,
      })),
    ];
  };
}

export const dimLayer: Layer = (screen) => [dimmed(screen)];

/** A message with one way out. */
export const messageLayer =
  (picture: Picture, button: Picture, tap: () => void): Layer =>
  (screen, sizeOf) => {
    const scale = Math.min(1, screen.width / 520); // upright screens are narrower than the picture
    const { width, height } = sizeOf(button);
    const bottom = screen.height / 2 + 210 * scale;
    return [
      dimmed(screen),
      { picture, x: screen.width / 2, y: bottom, anchor: [0.5, 1], height: 420 * scale },
      {
        picture: button,
        x: screen.width / 2,
        y: bottom - 115 * scale,
        width: (height ? (70 * width) / height : 260) * scale,
        height: 70 * scale,
        tap,
      },
    ];
  };
