import { themes } from '../../../framework/look/theme.ts';
import { widget } from '../../../framework/widgets/widget.ts';
import { short } from '../../../runtime/words.ts';
import { openJar } from './jar.ts';
import { jar } from './server.ts';

/** Calls the player from a machine, but only when the jar is full. */
export const jarWidget = widget({
  type: 'COIN_JAR',
  logo: 'CoinJar/badge-full',
  theme: themes.ocean,
  source: jar,
  state: ({ coins, capacity }) => coins >= capacity && { counter: short(coins), dot: true, frame: 'shining' },
  open: openJar,
});
