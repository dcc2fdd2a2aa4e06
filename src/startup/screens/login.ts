import type { LoginKind } from '../../host/editions.ts';
import type { Item, Layer, Size } from './display.ts';
import { full } from './splash.ts';

export interface LoginScreen {
  /** Asked for every frame: some logins turn out to be possible late. */
  isOffered(login: LoginKind): boolean;
  choose(login: LoginKind): void;
  /** Missing when there is but one language. */
  openLanguages: (() => void) | undefined;
}

/** The safest way in comes first. */
const networks = ['facebook', 'google', 'apple'] as const;
/** Units from the lower edge to the middle of each row, on a lying screen. */
const rows = { terms: 22, guest: 66, or: 107, networks: 148, step: 57 };
/** Units that the buttons take up in the middle. */
const column = 320;

export const loginLayer =
  (login: LoginScreen): Layer =>
  (screen, sizeOf) => {
    const isUpright = screen.height > screen.width;
    const [scale, floor] = isUpright ? [1.25, screen.height - 24] : [1, screen.height];
    const row = (picture: NonNullable<Item['picture']>, above: number, height = sizeOf(picture).height): Item => ({
      picture,
      x: screen.width / 2,
      y: floor - above * scale,
      height: height * scale,
    });
    const button = (kind: LoginKind, above: number): Item => ({ ...row(kind, above, 56), tap: () => login.choose(kind) });

    const offered = networks.filter((kind) => login.isOffered(kind));
    const above = (place: number) => rows.networks + (offered.length - 1 - place) * rows.step;
    const chest: Item = { ...row('chest', above(-1) - 40, 220), anchor: [0.5, 1] };
    const globe: Item = { picture: 'globe', x: screen.width - 52, y: 52, height: 62, tap: login.openLanguages };
    return [
      full(screen, 'login'),
      ...(isUpright ? [chest] : treasuresBeside(screen)),
      row('or', rows.or),
      row('terms', rows.terms),
      ...offered.map((kind, place) => button(kind, above(place))),
      button('guest', rows.guest),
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
