/** The loyalty SDK: all that a page around it finds in `Vantrel`. */

import * as constants from './constants.ts';
import { Kestrune } from './controller.ts';
import { DataWarehouse } from './data-warehouse.ts';
import { EventDispatcher, KestruneEvent, KestrunePopupEvent, LoyaltyError, LoyaltyEvent, Pair, PallixEvent } from './events.ts';
import * as rates from './exchange-rates.ts';
import { UUID } from './identifier.ts';
import { debugLog, oneLog } from './log.ts';
import * as models from './models.ts';
import { KestrunePopup, Utility } from './popup.ts';
import * as promotions from './promotions.ts';
import { AsyncHTTPJSONRequest } from './request.ts';
import { ModelValidator } from './validator.ts';
import { WAF } from './waf.ts';

export type { LoyaltyPopup } from './controller.ts';
export { fitPopupInWindow } from './popup-size.ts';

export const Vantrel = {
  ...constants,
  ...models,
  ...promotions,
  ...rates,
  AsyncHTTPJSONRequest,
  DataWarehouse,
  Error: LoyaltyError,
  Event: LoyaltyEvent,
  EventDispatcher,
  Kestrune,
  KestruneEvent,
  KestrunePopup,
  KestrunePopupEvent,
  ModelValidator,
  Pair,
  PallixEvent,
  UUID,
  Utility,
  WAF,
  oneLog,
  get enabledLog(): boolean {
    return debugLog.isOn;
  },
  set enabledLog(isOn: boolean) {
    debugLog.isOn = isOn;
  },
};

// On a phone the host has put its own way to the popup there already.
if (!('Vantrel' in globalThis)) Object.assign(globalThis, { Vantrel });
