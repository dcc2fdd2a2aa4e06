import { request, topic } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';

const log = logger('Ads', Category.THIRD_PARTY);

export const Ads = topic('GB.Ads', {
  videoAdAvailability: request<void, { isReady: boolean }>('GetVideoAdAvailability', { isReady: false }),
});

/** Whether a video with a reward could be shown now. */
export async function isVideoAdAvailable(host: Host): Promise<boolean> {
  if (host.ended) return false;
  const { isReady } = await host.ask(Ads.videoAdAvailability);
  log.info(`Ads: isVideoAdAvailable: Video ad availability: ${isReady}`);
  return isReady;
}
