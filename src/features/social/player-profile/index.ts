import { feature } from '../../../framework/feature.ts';
import { answer, answeredNow } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { reaches } from '../../../runtime/observable.ts';
import { StoreBenefitInfo } from '../../../store/shop/api.ts';
import { Profile } from '../profile/api.ts';
import { PlayerProfile, profilePage } from './api.ts';
import { loadInnerCircle, openInnerCircleBenefits } from './benefits.ts';
import { howToPlay } from './help.ts';
import { openPage } from './popup.ts';
import { stashPage } from './stash-page.ts';
import { updateModel } from './state.ts';

async function getAvatar(host: Host): Promise<string> {
  await reaches(host, answeredNow(host, Profile.info), Boolean); // the upper bar may ask before that feature has started
  return (await host.ask(Profile.info)).avatarUrl;
}

export default feature({
  always: [
    profilePage({
      type: 'STASH',
      caption: 'profile_stash',
      icon: 'PlayersProfile/stash',
      open: (host, into, { details }) => stashPage(host, into, details),
    }),
    answer(PlayerProfile, { openPage, openBenefits: openInnerCircleBenefits, updateModel, getAvatar }),
    answer(StoreBenefitInfo, { INNER_CIRCLE: openInnerCircleBenefits }),
    (host) => host.on(Profile.changed, ({ avatarUrl }) => host.publish(PlayerProfile.avatarChanged, avatarUrl)),
    howToPlay,
  ],
  lobby: [loadInnerCircle],
});
