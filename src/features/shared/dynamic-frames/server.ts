import { live } from '../../../runtime/live.ts';
import { flag, list, maybe, must, num, type Of, oneOf, text } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';

const Frame = {
  id: must(text),
  /** "MEGA_PODS" and "SCROLLABLE_FRAME_JACKPOT" are tied to other features. */
  viewType: text,
  backgroundType: oneOf('DYNAMIC_CONTENT', 'IMAGE'),
  /** Of its dynamic asset: BACKGROUND_FRAME, BACKGROUND_FRAME_CONFIG, HEADER. */
  assetId: text,
  clientInfo: { displayExpiration: flag },
  elements: list({ contentType: must(oneOf('MACHINE', 'INAPP')), contentId: must(text) }),
  expirationTsMillis: maybe(num),
  priority: num,
  hasLongIcons: flag,
  typeInfo: maybe({ jackpotConfigId: text }),
  sourceType: text,
};
export type Frame = Of<typeof Frame>;

export const FramesServer = server('stage_data:dynamic_frames_server_path', { frames: get('frames', {}, { frames: list(Frame) }) });

export const PlaylistsUpdated = message('dynamicFrame.playlistsUpdated', {}, 'UNHEARD');

export const frames = live(FramesServer.frames, { follow: (now, session) => session.on(PlaylistsUpdated, () => now.refresh()) });

const idsOf = ({ elements }: Frame, type: 'MACHINE' | 'INAPP') =>
  elements.filter(({ contentType }) => contentType === type).map(({ contentId }) => contentId);
export const machinesOf = (frame: Frame): number[] => idsOf(frame, 'MACHINE').map(Number);
export const inAppIdsOf = (frame: Frame): string[] => idsOf(frame, 'INAPP');
