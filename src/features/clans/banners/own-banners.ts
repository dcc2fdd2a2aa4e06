/** The clan's own banners: its birthday, and what hangs there on all other days. */

import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { PictureHolder } from '../../../framework/views/pictures.ts';
import { build, fetchAssets, holder, label, sceneView } from '../../../framework/views/view.ts';
import { clock } from '../../../runtime/clock.ts';
import { days } from '../../../runtime/durations.ts';
import { words } from '../../../runtime/words.ts';
import type { Banner } from './api.ts';

const parts = { picture: holder('bannerPicture'), name: label('bannerNameTxt'), years: label('bannerYearsTxt') };
const BannerView = sceneView('Clans/Banners/sceneBanner.object', parts);

interface ClanBirthdayBannerModel {
  readonly backgroundImageUrl: string;
  readonly clanName: string;
  readonly birthdayYears: number;
}

/** The clan celebrates for some days, so that everybody can. */
const partyMs = days(7);

/** How old the clan has become within the last days; 0 when it has no birthday. */
export function birthdayYears(createdAt: number, now = clock.now()): number {
  if (createdAt <= 0) return 0; // the server doesn't tell
  const born = new Date(createdAt);
  const years = new Date(now).getUTCFullYear() - born.getUTCFullYear();
  const celebrated = [years, years - 1].find((age) => {
    const birthday = new Date(createdAt).setUTCFullYear(born.getUTCFullYear() + age);
    return age > 0 && now >= birthday && now < birthday + partyMs;
  });
  return celebrated ?? 0;
}

export const clanBirthdayBanner = (dataModel: ClanBirthdayBannerModel): Banner => ({
  featureId: 'ClanBirthday',
  dataModel,
  displayingTimeMs: 8000,
  async show(host, into) {
    await fetchAssets(host, 'clan_lobby_birthday_banner');
    const view = await build(host, BannerView, into);
    view.name.text = dataModel.clanName;
    view.years.text = words(host, `clan_birthday_${dataModel.birthdayYears === 1 ? 'one' : 'other'}`, dataModel.birthdayYears);
    await bindImage(host, dataModel.backgroundImageUrl, new PictureHolder(host, view.picture)); // it fills the frame
  },
});

export const clanBackgroundBanner = (dataModel: { readonly backgroundImageUrl: string }): Banner => ({
  featureId: 'ClanBackground',
  dataModel,
  displayingTimeMs: 6000,
  async show(host, into) {
    await fetchAssets(host, 'clan_lobby_image_banner');
    const view = await build(host, BannerView, into);
    view.name.text = view.years.text = '';
    await bindImage(host, dataModel.backgroundImageUrl, new PictureHolder(host, view.picture)); // it fills the frame
  },
});
