import { Signal } from '../../runtime/signal.ts';

/** Between the loading screen and whoever downloads behind it: `host.get(LoadingEvents).showDownloadSize.emit(megabytes)`. */
export class LoadingEvents {
  /** Megabytes that are still to come. */
  readonly showDownloadSize = new Signal<number>();
  /** The screen offers to cancel the download, or no longer does. */
  readonly showDownloadCancel = new Signal();
  readonly disableCancelDownloading = new Signal();
  /** The player has taken the offer. */
  readonly cancelAssetsDownloading = new Signal();
  /** The name of a step that is done. */
  readonly updateLoadingProgress = new Signal<string>();
}
