import { MediaSettings } from '../engine/media/video-formats.ts';
import type { StartStep } from '../framework/start-up.ts';
import type { Host } from '../runtime/host.ts';
import { Category, logger } from '../runtime/log.ts';
import { flag } from '../runtime/record.ts';
import { config } from '../runtime/settings.ts';

const log = logger('VideoDecoder', Category.APPLICATION | Category.INIT);

const Config = config({ FORCE_WASM_DECODER_FOR_ALL_VIDEOS: flag });

/** The server can have the page's own decoder play all videos, for browsers whose decoder is broken. */
export const chooseVideoDecoder: StartStep = {
  critical: false,
  run: async (session) => void (MediaSettings.USE_WASM_DECODER_FORCED = isForced(session)),
};

function isForced(session: Host): boolean {
  try {
    return session.get(Config).FORCE_WASM_DECODER_FOR_ALL_VIDEOS;
  } catch (error) {
    log.info('Could not resolve parameter for wasm from dynamic config', error);
    return false;
  }
}
