import { boxes } from './boxes.art.ts';
import { flowers } from './flowers.art.ts';
import { haunted } from './haunted.art.ts';

export default [boxes, flowers, haunted];
