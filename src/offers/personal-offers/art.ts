import { gemHeaps } from '../../../assets/draw/gem-heaps.ts';
import { at } from '../../../assets/draw/svg.ts';
import { heaps } from '../../../assets/draw/treasure.ts';
import { art, drawing } from '../../../assets/package.ts';

const hero = (heap: () => string) => drawing(512, 400, () => at(0, 0, 2, heap()), { over: 48 });

export default art('PersonalOffers', { pictures: { coins: hero(heaps[5]!), gems: hero(gemHeaps[5]!) } });
