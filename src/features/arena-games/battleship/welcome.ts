import { popup } from '../../../framework/popups/popup.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { picture } from '../../../framework/views/view.ts';
import { dynamicAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { noteParts, type Season } from '../kit/api.ts';
import { openArena } from './arena.ts';

const log = logger('Tumblefold', Category.FEATURE);

/** The season whose welcome the player has seen. */
const WelcomeSeen = saved({ TumblefoldFeatureConfigId: text });

const WelcomePopup = popup(
  'Tumblefold/WelcomePopup/sceneWelcome.object',
  { ...noteParts, picture: picture('pictureHolder') },
  (view, address: string) => {
    if (address) view.picture.picture = address;
  },
);
WelcomePopup.example = '';

async function welcomePicture(host: Host): Promise<string> {
  const address = (await host.ask(dynamicAsset('tumblefold')))?.media('welcomePopupImageUrl');
  if (!address) log.info('Welcome popup image is undefined.');
  return address ?? '';
}

/** Greets the player once with each season. */
export async function welcome(host: Host, { configId }: Season): Promise<void> {
  const seen = host.get(WelcomeSeen);
  if (seen.TumblefoldFeatureConfigId === configId) return;
  const address = await welcomePicture(host);
  const answer = await interrupt(host, { rank: 'news', isIntroduction: true }, (me) => {
    seen.TumblefoldFeatureConfigId = configId;
    return me.show(WelcomePopup, address);
  });
  if (answer === 'OK') await openArena(host);
}
