/** The support portal's SDK: all that a page around it finds in `supportPortalSdk`. */

import { LogLevel } from '../shared/forwarded-log.ts';
import * as errors from './errors.ts';
import * as messages from './messages.ts';
import { SupportPortalService } from './service.ts';
import { DEFAULT_PARAMS_TRANSPORT } from './uri-resolver.ts';

export type { MinimizePayload } from './messages.ts';

export const supportPortalSdk = { ...errors, ...messages, DEFAULT_PARAMS_TRANSPORT, LogLevel, SupportPortalService };

Object.assign(globalThis, { supportPortalSdk });
