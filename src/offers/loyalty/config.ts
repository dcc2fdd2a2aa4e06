import { text } from '../../runtime/record.ts';
import { config } from '../../runtime/settings.ts';

/** Where the loyalty server is, and by which key it knows the game. Without an address there is no programme. */
export const LoyaltyConfig = config({ PXS_KESTRUNE_URL: text, PXS_APP_KEY: text });
