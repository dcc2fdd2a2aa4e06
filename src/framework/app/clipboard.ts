import { Game } from '../../engine/game/game.ts';
import type { Host } from '../../runtime/host.ts';

/** Whether it worked: browsers refuse when the touch is too long ago, or the player looks elsewhere. */
export const copyText = (host: Host, text: string): Promise<boolean> =>
  host.wait(
    host
      .get(Game)
      .device.setText(text)
      .then(
        () => true,
        () => false,
      ),
  );
