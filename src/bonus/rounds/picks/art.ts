import { flowers } from './flowers.art.ts';
import { haunted } from './haunted.art.ts';

export default [flowers, haunted];
