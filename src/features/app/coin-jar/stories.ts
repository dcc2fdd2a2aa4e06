import { clock } from '../../../runtime/clock.ts';
import { stories } from '../../../stand-in/story.ts';
import { CoinJar } from './api.ts';
import { jarOf } from './stand-in.ts';

export default stories(
  { opens: (host) => host.ask(CoinJar.open) },
  {
    empty: (player) => (jarOf(player).since = clock.now()),
    full: (player) => (jarOf(player).since = 0),
    widget: { given: (player) => (jarOf(player).since = 0), machine: 585, opens() {}, sees: 'widgetBtn' },
    emptied: { taps: ['takeBtn'] },
  },
);
