import { hasFlag } from '../../../framework/feature.ts';
import type { Host } from '../../../runtime/host.ts';
import { text } from '../../../runtime/record.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { config } from '../../../runtime/settings.ts';

const Settings = config({ CLANS_LOGO_ASSETS_ID: text });

/** The dynamic asset with the crests, the entries of the navigation bar and the pictures of reward items. */
export const clansAssetsId = (host: Host): string => host.get(Settings).CLANS_LOGO_ASSETS_ID;

export const isFeatureClansEnabled = (host: Host): boolean => hasFlag(host, segments.CLANS);
/** This version of the game is too old for the clans: the player is asked to update it instead. */
export const isUnsuitableClientVersion = (host: Host): boolean => hasFlag(host, segments.CLAN_UPDATE_VERSION);
export const isClanWidgetWithMessagesCounter = (host: Host): boolean => hasFlag(host, segments.CLAN_WIDGET_WITH_MESSAGES_COUNTER);
