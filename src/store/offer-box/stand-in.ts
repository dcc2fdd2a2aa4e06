import { operators } from '../../stand-in/operators.ts';

operators({ settings: { PAYMENT_OFFER_BOX_SETTINGS: { isEnabled: true, showsCount: 2 } } });
