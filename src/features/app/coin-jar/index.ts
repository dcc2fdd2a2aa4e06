import { feature } from '../../../framework/feature.ts';
import { fill } from '../../../framework/outlets.ts';
import { action } from '../../../framework/user-actions.ts';
import { BarRightOutlet } from '../../../lobby/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { CoinJar } from './api.ts';
import { jarBadge } from './badge.ts';
import { openJar } from './jar.ts';
import { jarWidget } from './widget.ts';

export default feature({
  always: [answer(CoinJar, { open: openJar }), action('OPEN_COIN_JAR', openJar), jarWidget],
  lobby: [fill(BarRightOutlet, jarBadge)],
});
