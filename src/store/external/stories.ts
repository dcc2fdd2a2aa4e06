import { stories } from '../../stand-in/story.ts';
import { getPaymentPageByType } from '../pages/api.ts';
import { WaitingPopup } from './checkout.ts';
import { chooseMethod } from './methods.ts';

export default stories(
  {},
  {
    methods: {
      opens: async (host) => chooseMethod(host, (await getPaymentPageByType(host, 'COINS_V2'))!.options.at(-1)!),
      sees: 'optionBtn',
    },
    waiting: { opens: (host) => host.show(WaitingPopup, ''), sees: 'cancelBtn' },
  },
);
