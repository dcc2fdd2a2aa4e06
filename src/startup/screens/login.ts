import type { LoginKind } from '../../native/editions.ts';
import type { Item, Layer, Size } from './display.ts';
import type { Picture } from './pictures.ts';
import { full } from './splash.ts';

export interface LoginScreen {
  /** Asked for every frame: some logins turn out to be possible late. */
  isOffered(login: LoginKind): boolean;
  choose(login: LoginKind): void;
  /** Missing when there is but one language. */
  openLanguages: (() => void) | undefined;
}

/** The height for which the buttons are drawn, and the top edge of each in it. No device has both Google and Apple. */
const BASE_HEIGHT = 640;
const tops: Readonly<Record<LoginKind, number>> = { facebook: 354, google: 428, apple: 428, guest: 544 };
/** Units that the buttons take up in the middle. */
const column = 320;

export const loginLayer =
  (login: LoginScreen): Layer =>
  (screen, sizeOf) => {
    // Upright, the same column stands at the foot of the screen.
    const isUpright = screen.height > screen.width;
    const [scale, floor] = isUpright ? [0.95, screen.height - 24] : [screen.height / BASE_HEIGHT, screen.height];
    const row = (picture: Picture, top: number, height = sizeOf(picture).height): Item => ({
      picture,
      x: screen.width / 2,
      y: floor - (BASE_HEIGHT - top) * scale,
      anchor: [0.5, 0],
      height: height * scale,
    });
    const offered = (Object.keys(tops) as LoginKind[]).filter((kind) => kind === 'guest' || login.isOffered(kind));
    const lastNetwork = tops[offered.at(-2) ?? 'facebook'] + sizeOf('guest').height;
    const globe: Item = { picture: 'globe', x: screen.width - 70, y: 70, width: 80, height: 80, tap: login.openLanguages };
    return [
      full(screen, 'login'),
      ...[
        ...(isUpright ? [row('chest', tops.facebook - 290, 290)] : treasuresBeside(screen)),
        ...(offered.length > 1 ? [row('or', (lastNetwork + tops.guest) / 2 - 13, 26)] : []),
        row('terms', 614, 26),
      ].map((item) => ({ ...item, isExtra: true })),
      ...offered.map((kind): Item => ({ ...row(kind, tops[kind]), tap: () => login.choose(kind) })),
      ...(login.openLanguages ? [globe] : []),
    ];
  };

/** As large as the room beside the buttons allows. */
function treasuresBeside({ width, height }: Size): Item[] {
  const room = (width - column) / 2;
  const size = Math.min(256, room);
  const x = Math.max(room / 2, room - 140);
  return [
    { picture: 'coins', x, y: height + 4, anchor: [0.5, 1], width: size },
    { picture: 'chest', x: width - x, y: height + 4, anchor: [0.5, 1], width: size },
  ];
}
