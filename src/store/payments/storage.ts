import { Category, logger } from '../../runtime/log.ts';
import { inText, list } from '../../runtime/record.ts';
import type { ISettingsProvider } from '../../runtime/settings.ts';
import { Payment } from './payment.ts';

const log = logger('PaymentStorage', Category.PAYMENTS);
const key = 'UnsettledPayments';

/** One player's payments that are not settled yet, oldest first. It never fails. */
export class PaymentStorage {
  constructor(private readonly settings: ISettingsProvider) {}

  /** Read anew each time: the game may be open in a second tab. */
  get all(): Payment[] {
    try {
      return inText(list(Payment))(this.settings.get(key), key);
    } catch (error) {
      log.error('The kept payments cannot be read; the store will tell of those that are paid', error);
      return [];
    }
  }

  /** False when the device has not taken it. */
  update(payment: Payment): boolean {
    const { all } = this;
    const place = all.findIndex(({ paymentId }) => paymentId === payment.paymentId);
    return this.#write(place < 0 ? [...all, payment] : all.with(place, payment));
  }

  remove(payment: Payment): void {
    this.#write(this.all.filter(({ paymentId }) => paymentId !== payment.paymentId));
  }

  #write(payments: readonly Payment[]): boolean {
    const written = payments.length > 0 ? JSON.stringify(payments) : undefined;
    try {
      this.settings.set(key, written);
      return this.settings.get(key) === written;
    } catch (error) {
      log.warn('A payment could not be saved', error);
      return false;
    }
  }
}
