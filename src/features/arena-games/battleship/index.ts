import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { duringSeason } from '../kit/api.ts';
import { Tumblefold } from './api.ts';
import { openArena } from './arena.ts';
import { mission, widget } from './entrances.ts';
import { tumblefold } from './server.ts';
import { welcome } from './welcome.ts';

export default feature({
  always: [answer(Tumblefold, { openArena: (host) => openArena(host) }), duringSeason(tumblefold.id, tumblefold.begin, widget, mission)],
  lobby: [duringSeason(tumblefold.id, welcome)],
});
