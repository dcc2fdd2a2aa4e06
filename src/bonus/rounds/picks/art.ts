import { breakfast } from './breakfast.art.ts';
import { flowers } from './flowers.art.ts';
import { haunted } from './haunted.art.ts';
import { hotel } from './hotel.art.ts';
import { safes } from './safes.art.ts';

export default [breakfast, flowers, haunted, hotel, safes];
