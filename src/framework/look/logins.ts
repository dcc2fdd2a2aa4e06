import type { SourceNode } from '../../engine/scenes/source.ts';
import { type ButtonColour, captionButton } from './buttons.ts';

const login = (kind: string, icon: string, colour: ButtonColour) => (width: number) =>
  captionButton(`${kind}Btn`, `login_${kind}`, { icon, colour, size: [width, 76], fontSize: 27 });

const logins = [
  login('facebook', 'friends', 'blue'),
  login('apple', 'person', 'red'),
  login('google', 'pad', 'green'),
  login('email', 'mail', 'green'),
  login('guest', 'home', 'gold'),
];

/** A button for each way in, the same wherever they stand. Code hides those that the edition does not have. */
export const loginButtons = (width: number): SourceNode[] => logins.map((button) => button(width));
