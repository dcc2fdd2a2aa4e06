import { crystals } from './crystals.art.ts';
import { frogs } from './frogs.art.ts';

export default [crystals, frogs];
