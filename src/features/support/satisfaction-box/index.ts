import { feature } from '../../../framework/feature.ts';
import { fetchAssets } from '../../../framework/views/view.ts';
import { dynamicAsset, dynamicAssets } from '../../../runtime/assets/dynamic-assets.ts';
import { answer } from '../../../runtime/bus.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { reader } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';
import { InApps } from '../../shared/in-app-messages/api.ts';
import { FeedbackPopup, type Survey } from './popup.ts';
import { InAppData, SatisfactionBoxSettings, SatisfactionServer } from './server.ts';

const log = logger('SatisfactionBox', Category.FEATURE);

const tag = 'SatisfactionBox';

async function loadAssets(host: Host): Promise<boolean> {
  const isLoaded = await fetchAssets(host, tag);
  if (isLoaded) log.info(`Resources with tag = " ${tag} " is loaded successfully.`);
  else {
    log.warn(`Resources with tag = " ${tag} " is not loaded. StopToken.IsCancellationRequested = ${host.ended}'.`);
    log.error(`SatisfactionBoxAssetsLoadingPresenter: Resources did not loaded for tag = ${tag}.`);
  }
  return isLoaded;
}

/** Nothing unless every option has its picture. */
async function surveyOf(host: Host, data: InAppData): Promise<Survey | undefined> {
  host.get(dynamicAssets).forget([data.assetId]);
  const [asset, settings] = await Promise.all([
    host.ask(dynamicAsset(data.assetId)),
    host.ask(gameSettings('SATISFACTION_BOX', SatisfactionBoxSettings)),
  ]);
  const options = data.options.map((option) => ({
    ...option,
    reasons: [...new Set([...option.reasons, ...data.commonReasons])],
    imageUrl: asset?.text(`option${option.id}Image`) ?? '',
  }));
  if (options.length === 0 || options.some(({ imageUrl }) => !imageUrl))
    return void log.warn(`The survey's asset ${data.assetId} is incomplete`);
  return {
    ...data,
    options,
    featureImageUrl: asset?.text('featureImage') ?? '',
    thankYouImageUrl: asset?.text('thankYouImage') ?? '',
    settings: settings ?? reader(SatisfactionBoxSettings)({}),
    answers: { selectedReasons: [], isSkipped: false, isExpired: false },
  };
}

async function ask(host: Host, { inAppId, inAppData }: { inAppId: string; inAppData: unknown }): Promise<void> {
  const survey = (await loadAssets(host)) && (await surveyOf(host, reader(InAppData)(inAppData, 'inAppData')));
  if (!survey) return;
  const result = await host.show(FeedbackPopup, survey);
  const { feature, question, answers } = survey;
  const { selectedOption, selectedReasons, isExpired } = answers;
  const feedback = {
    feature,
    question,
    rating: selectedOption?.id || -1,
    fu_question: selectedOption?.followUpQuestion ?? '',
    fu_answers: selectedReasons,
    isSkipped: answers.isSkipped || (result === undefined && !answers.isComplete), // the back button
    isExpired,
  };
  await host.get(Session).ask(SatisfactionServer.saveFeedback, { id: inAppId, feedback });
}

export default feature({ always: [answer(InApps, { satisfactionBox: ask })] });
