import { downloadFile } from '@/data/download-file';

import { accountExportBody, accountExportFilename, type AccountExport } from './account-export';

export async function deliverAccountExport(data: AccountExport) {
  const file = new Blob([accountExportBody(data)], { type: 'application/json' });
  downloadFile(file, accountExportFilename(data.exported_at));
}
