import { feature, hasFlag } from '../../framework/feature.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { ExtraBenefits } from './events.ts';

/** Managed, a new panel takes the place of the one that is open; otherwise each stays as long as its holder. */
function benefitPanels(visit: Host): void {
  const isManaged = hasFlag(visit, 'BenefitPanelManager');
  let open: Host | undefined;
  answer(ExtraBenefits, {
    async showPanel(host, request) {
      const { showExtraBenefits } = await host.wait(import('./extra-benefits.ts'));
      if (request.holder.isDisposed) return false; // closed meanwhile
      if (isManaged) open?.end();
      return showExtraBenefits((open = visit.within(request.holder.life)), request.holder, request);
    },
  })(visit);
}

const log = logger('BenefitPanelManagerRootController', Category.PAYMENTS);

export default feature({
  always: [() => log.info('Your feature [BenefitPanelManager] is started successfully!')],
  lobby: [benefitPanels],
  game: [benefitPanels],
});
