import type { steer } from '../local/server/control.ts';
import { loseContext } from './graphics-card.ts';
import type { Player } from './player.ts';

export type Fault = (player: Player, server: ReturnType<typeof steer>) => Promise<unknown>;

/** Trouble with the server and on the way to it, each until it is over. Single answers suffer only on paths that begin so. */
export const networkFaults = (path: string): Readonly<Record<string, Fault>> => ({
  async 'the server has forgotten the session'(player, server) {
    await server.revoke(await player.me());
  },
  async 'the server falls silent'(_, server) {
    await server.silence();
  },
  async 'the network is gone'({ page }) {
    await page.context().setOffline(true);
    await page.waitForTimeout(1000);
    await page.context().setOffline(false);
  },
  async 'answers come late'(_, server) {
    await server.trouble({ path, delay: 3000, times: 2 });
  },
  async 'an answer gets lost'(_, server) {
    await server.trouble({ path, drop: true });
  },
  async 'half an answer arrives'(_, server) {
    await server.trouble({ path, halve: true });
  },
  async 'a request arrives twice'(_, server) {
    await server.trouble({ path, double: true });
  },
  async 'the server is out of order'(_, server) {
    await server.trouble({ path, status: 502 });
  },
});

/** Whatever can happen to a game in a browser. */
export const pageFaults: Readonly<Record<string, Fault>> = {
  async 'the graphics card forgets everything'(player) {
    await player.game(); // before it has started, this would make a context of its own
    await loseContext(player.page, 500);
  },
  async 'the player looks at another tab for a minute'({ page }) {
    const hide = (isHidden: boolean) =>
      page.evaluate((isHidden) => {
        Object.defineProperties(document, {
          hidden: { value: isHidden, configurable: true },
          visibilityState: { value: isHidden ? 'hidden' : 'visible', configurable: true },
        });
        document.dispatchEvent(new Event('visibilitychange'));
      }, isHidden);
    await hide(true);
    await page.waitForTimeout(60_000);
    await hide(false);
  },
  async 'the window is turned'({ page }) {
    const size = page.viewportSize()!;
    await page.setViewportSize({ width: size.height, height: size.width });
    await page.waitForTimeout(500);
    await page.setViewportSize(size);
  },
};
