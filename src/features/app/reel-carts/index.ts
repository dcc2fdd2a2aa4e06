import { feature } from '../../../framework/feature.ts';
import { Carts } from '../../../machine/api.ts';
import { latest } from '../../../runtime/turns.ts';
import { reelCarts } from './carts.ts';

export default feature({
  game: [
    (host) => {
      const run = latest(host, async (me, parameters: Parameters<typeof reelCarts>[1]) => {
        await reelCarts(me, parameters);
        await me.wait(new Promise(() => {})); // they belong to the visit
      });
      host.on(Carts.opened, (parameters) => void host.start(() => run(parameters)));
    },
  ],
});
