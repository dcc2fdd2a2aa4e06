/** The golden nuts come last, the crystal one before them. */
const [CRYSTAL, GOLDEN] = [4, 8];
const colours: readonly string[] = ['blue', 'teal', 'teal', 'purple', 'crystal'];

const isCrystal = (kind: number): boolean => kind === CRYSTAL;
const isGolden = (kind: number): boolean => kind > CRYSTAL && kind <= GOLDEN;
export const isSpecial = (kind: number): boolean => isCrystal(kind) || isGolden(kind);
export const getColourById = (kind: number): string => (isGolden(kind) ? 'golden' : (colours[kind] ?? 'blue'));
