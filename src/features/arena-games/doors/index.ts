import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { DoorsGame } from './api.ts';
import { openBoard } from './board.ts';
import { showOffer } from './offers.ts';
import { widget } from './widget.ts';

export default feature({
  always: [
    answer(DoorsGame, {
      openArena: (host, { activationSource }) => openBoard(host, activationSource),
      openOffer: async (host, { transactionSourceType, showImmediately }) =>
        void (await showOffer(host, transactionSourceType, showImmediately)),
    }),
    widget,
  ],
});
