import { text } from '../../../runtime/record.ts';
import { config } from '../../../runtime/settings.ts';

/** Where the support's page and its service are. Without the page, players write to the support by its form on the web. */
export const SupportPortalConfig = config({ SUPPORT_PORTAL_URL: text, SUPPORT_PORTAL_API_URL: text });
