import { Directory, File, Paths } from 'expo-file-system';
import { isAvailableAsync, shareAsync } from 'expo-sharing';

import {
  accountExportBody,
  AccountExportError,
  accountExportFilename,
  type AccountExport,
} from './account-export';

/** Writes the file and offers it on the share sheet; ends when that is closed. */
export async function deliverAccountExport(data: AccountExport) {
  if (!(await isAvailableAsync())) throw new AccountExportError('share_unavailable');
  const name = accountExportFilename(data.exported_at);
  try {
    const folder = new Directory(Paths.cache, 'account-export');
    folder.create({ intermediates: true, idempotent: true });
    const file = new File(folder, name);
    file.create({ overwrite: true });
    file.write(accountExportBody(data));
    await shareAsync(file.uri, {
      dialogTitle: name,
      mimeType: 'application/json',
      UTI: 'public.json',
    });
  } catch (error) {
    throw new AccountExportError('write_failed', error);
  }
}
