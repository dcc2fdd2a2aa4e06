import { feature, hasFlag } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { NO_CHANGE, Profile, type ProfileInfoModel, WITH_ERROR } from './api.ts';
import { getUserAvatar, getUsersAvatarList } from './avatars.ts';
import { openProfile } from './edit.ts';
import { ProfileServer } from './server.ts';
import { keepRecord, modelOf, profileRecord } from './state.ts';

const hasProfile = (host: Host) => hasFlag(host, segments.PROFILE);

const getProfileInfo = async (host: Host): Promise<ProfileInfoModel> =>
  hasProfile(host) ? modelOf(host, await host.ask(profileRecord)) : WITH_ERROR;

const changeCharacter = async (host: Host, { iconIdx }: { iconIdx: string }) =>
  hasProfile(host) ? keepRecord(host, host.ask(ProfileServer.setCharacter, { avatarImageCustom: iconIdx })) : NO_CHANGE;

export default feature({
  always: [answer(Profile, { open: openProfile, info: getProfileInfo, getUsersAvatarList, getUserAvatar, setCharacter: changeCharacter })],
});
