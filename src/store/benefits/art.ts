import { COLOURS } from '../../../assets/draw/colours.ts';
import { label } from '../../../assets/draw/letters.ts';
import { box, oval, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, path, turn } from '../../../assets/draw/svg.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import { things } from '../../../assets/draw/ui/things.ts';
import { art, drawing, icon } from '../../../assets/package.ts';
import { giftStates, stampLooks } from './icon-states.ts';

const square = (draw: () => string) => drawing(128, 128, draw, { over: 12 });
const inks = { REGULAR: 'green', GOLDEN: 'gold', DIAMOND: 'blue', RED_DIAMOND: 'red', EXTREME: 'purple' } as const;

function stamp(kind: string, isDouble: boolean): string {
  const colour = COLOURS[inks[kind.replace(/^[A-Z]+_/, '') as keyof typeof inks]].slice(0, 3);
  const middle = kind.startsWith('GEMS') ? at(32, 32, 0.5, things['gem']!()) : coin(64, 64, 28);
  const seal = solid([{ d: star(64, 64, 14, 58, 49), c: colour }], { line: 8 }) + path(oval(64, 64, 39), { fill: '#fff', opacity: 0.35 });
  return seal + middle + (isDouble ? label('x2', 98, 30, 44) : '');
}
const giftCard = (place: number) =>
  turn(-8, 64, 64, solid([{ d: box(10, 24, 108, 80, 12), c: Object.values(COLOURS)[place % 5]!.slice(0, 3) }], { line: 8 })) +
  at(26, 24, 0.6, things[place < 6 ? 'gift' : 'wheel']!());

const pictures = {
  Coins: square(() => coin(64, 64, 56)),
  Gems: square(things['gem']!),
  GlimCards: square(things['cards']!),
  CocktailBonus: icon('tropical-drink'),
  RegularStamp: square(() => stamp('COINS_REGULAR', false)),
  ...Object.fromEntries(
    Object.entries(stampLooks).flatMap(([kind, states]) => states.map((state, i) => [state, square(() => stamp(kind, i === 1))])),
  ),
  ...Object.fromEntries(giftStates.map((state, place) => [state, square(() => giftCard(place))])),
};

export default [art('PaymentPageBenefits', { pictures }), art('SideBenefits', { pictures }), art('ExtraBenefitsBoxVer2', {})];
