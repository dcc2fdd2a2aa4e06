/** How a text looks. Lengths are parts of the text's size, so a style is right at every size. */
export interface TextStyle {
  /** Names of font files; the next one steps in for letters that the first lacks. */
  readonly font: readonly string[];
  /** Height of the letters' box in design units, unless the text node says otherwise. */
  readonly size: number;
  /** One colour, or several from the top of the capitals to the line they stand on. */
  readonly face: string | readonly ColorStop[];
  /** A lit upper and a dark lower edge on the face. */
  readonly lit?: boolean;
  /** A line around each letter; half of its width lies outside. */
  readonly outline?: Outline;
  /** A second, wider line around the first. */
  readonly rim?: Outline;
  /** The letters once more, beneath everything, moved down. */
  readonly shadow?: { readonly color: string; readonly opacity: number; readonly y: number };
  /** Added between the letters. */
  readonly spacing?: number;
  /** Signs that look like others: `{ a: ',' }` for texts that write a comma as "a". */
  readonly signs?: Readonly<Record<string, string>>;
  /** From one line to the next; 1.2 when left out. */
  readonly lineHeight?: number;
}

export interface Outline {
  readonly color: string;
  readonly width: number;
  /** Only the ring around the letter, with nothing beneath the letter itself. */
  readonly isHollow?: boolean;
}

/** A CSS colour, alone where the stops are evenly spread, or with its place from 0 to 1. */
export type ColorStop = string | readonly [color: string, at: number];
