export { ModerationAppealScreen } from './appeals/ModerationAppealScreen';
export { ModerationAppealsScreen } from './appeals/ModerationAppealsScreen';
export { ModerationQueueScreen } from './reports/ModerationQueueScreen';
export { ModerationReportScreen } from './reports/ModerationReportScreen';
