import { socialUserCache } from '../../../net/social.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { Profile, type ProfileInfoModel } from './api.ts';
import { avatarUrlOf } from './avatars.ts';
import { type ProfileRecord, ProfileServer } from './server.ts';

export const profileRecord = live(ProfileServer.info);

/** The picture from the social network counts for players who have not chosen another. */
export async function modelOf(host: Host, { name, avatarImageCustom: iconIdx, photoUrl }: ProfileRecord): Promise<ProfileInfoModel> {
  const socialPhotoUrl = host.get(socialUserCache).value.avatarUrl || photoUrl;
  return { name, iconIdx, avatarUrl: (await avatarUrlOf(host, { iconIdx, socialPhotoUrl })) ?? '' };
}

/** Everybody hears of it, also if the screen has closed meanwhile. */
export async function keepRecord(host: Host, answer: Promise<ProfileRecord>): Promise<ProfileInfoModel> {
  const session = host.get(Session);
  const record = await answer;
  session.get(profileRecord).set(record);
  const model = await modelOf(session, record);
  session.publish(Profile.changed, model);
  return model;
}
