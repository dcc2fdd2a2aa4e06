/*
 * Draws a face for a number as SVG and renders it to PNG. The tables hold colours and path data
 * for a canvas of 128 by 128; portrait picks from them with a chance seeded by the number, so that
 * a number keeps its face. avatarPicture remembers each rendered picture in a map for as long as
 * the process runs.
 */
import { seeded } from '../../src/stand-in/residents.ts';

/**
 * Each entry is a pair, the light and the dark end of the gradient, which portrait splits at the
 * space.
 */
const skies = ['#ff8a5c #d6336c', '#4dd0e1 #1565c0', '#b388ff #5e35b1', '#9ccc65 #00897b', '#ffd54f #ef6c00', '#f48fb1 #8e24aa'];
const skins = ['#ffdfc4', '#f3c19d', '#dba273', '#b5784a', '#86532f'];
const hairColours = ['#2a1c17', '#5a3520', '#a8541f', '#e5b94e', '#d9dbe3', '#1c2540'];
const shirts = ['#fff4e0', '#263238', '#e53935', '#1de9b6', '#ffca28', '#3949ab'];

const fringe = 'M35 60Q30 22 64 22T93 60Q88 44 74 38Q56 50 38 48Z';
/** What lies behind the head, and what in front of it. */
const hairStyles = [
  ['', 'M36 58Q30 24 62 22Q80 14 88 28Q98 36 92 58Q88 42 80 40Q56 44 44 40Q38 46 36 58Z'],
  ['M30 60Q28 20 64 20T98 60L102 104H26Z', fringe],
  ['M29 62Q27 20 64 20T99 62Q101 84 88 86H40Q27 84 29 62Z', 'M35 56Q33 22 64 22T93 56L88 45H40Z'],
  ['M50 18a14 13 0 1 1 28 0a14 13 0 1 1-28 0', fringe],
  ['M24 50a40 38 0 1 1 80 0a40 30 0 1 1-80 0', 'M36 52Q36 26 64 26T92 52Q80 38 64 38T36 52Z'],
  ['', 'M37 54Q36 26 64 26T91 54Q86 37 64 37T37 54ZM37 66Q38 96 64 96T91 66Q86 78 76 73Q64 69 52 73Q42 78 37 66Z'],
] as const;
/**
 * The lenses lie round the eyes at x 53 and 75, and their fill is translucent, so the eyes still
 * show.
 */
const glasses = '<path d="M43 55h18v9q-9 8-18 0zM67 55h18v9q-9 8-18 0zM61 57h6" fill="#fff4" stroke="#30233a" stroke-width="2.5"/>';

function portrait(number: number): string {
  const chance = seeded('avatar', number);
  // The sky follows the number itself, so neighbours differ: 8 % 6 is 2, the third sky. A negative
  // number or a fraction would find no entry and throw.
  const [light, dark] = skies[number % skies.length]!.split(' ');
  // These picks, the hair style and the glasses draw on one seeded source in turn, so another
  // order can change existing faces.
  const [skin, hair, shirt] = [skins, hairColours, shirts].map((colours) => chance.pick(colours));
  const [behind, inFront] = chance.pick(hairStyles)!;
  return `<svg xmlns="http://www.w3.org/2000/svg" width="256" height="256" viewBox="0 0 128 128">
    <radialGradient id="sky" cy=".3" r=".8"><stop stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></radialGradient>
    <rect width="128" height="128" fill="url(#sky)"/>
    <path d="${behind}" fill="${hair}"/>
    <path d="M16 128Q18 100 52 97H76Q110 100 112 128Z" fill="${shirt}"/>
    <path d="M53 84H75V99Q64 112 53 99Z" fill="${skin}"/><path d="M53 84H75V94Q64 101 53 94Z" fill="#0002"/>
    <g fill="${skin}"><circle cx="36" cy="63" r="6"/><circle cx="92" cy="63" r="6"/><ellipse cx="64" cy="60" rx="28" ry="33"/></g>
    <g fill="#ff5a5a33"><circle cx="47" cy="71" r="6"/><circle cx="81" cy="71" r="6"/></g>
    <path d="${inFront}" fill="${hair}"/>
    <g fill="#30233a"><ellipse cx="53" cy="61" rx="3.4" ry="4.2"/><ellipse cx="75" cy="61" rx="3.4" ry="4.2"/></g>
    <g fill="#fff"><circle cx="54" cy="59.5" r="1.3"/><circle cx="76" cy="59.5" r="1.3"/></g>
    <path d="M47 53q6-4 11-1M70 52q5-3 11 1M62 69q2 2 4 0" fill="none" stroke="#30233a99" stroke-width="2" stroke-linecap="round"/>
    <path d="M54 76Q64 79 74 76Q72 86 64 86T54 76Z" fill="#8c2438"/><path d="M55 76.5Q64 79 73 76.5L72 80Q64 82 56 80Z" fill="#fff"/>
    ${chance.chance(0.25) ? glasses : ''}
  </svg>`;
}

const drawn = new Map<number, Buffer>();

/** The portrait of players and residents who have this number, as a PNG. */
export async function avatarPicture(number: number): Promise<Buffer> {
  const { Resvg } = await import('@resvg/resvg-js');
  // Nothing is awaited from here on, so two calls at once cannot draw the same number twice.
  // Callers share the stored Buffer and must not write to it.
  const picture = drawn.get(number) ?? new Resvg(portrait(number), { font: { loadSystemFonts: false } }).render().asPng();
  drawn.set(number, picture);
  return picture;
}
