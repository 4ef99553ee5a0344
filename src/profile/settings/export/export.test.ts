import { isAvailableAsync, shareAsync } from 'expo-sharing';

import { accountExportErrorCode, accountExportFilename } from './account-export';
import { deliverAccountExport } from './deliver';

const mockFiles = new Map<string, string>();

jest.mock('expo-sharing', () => ({ isAvailableAsync: jest.fn(), shareAsync: jest.fn() }));
jest.mock('expo-file-system', () => {
  class Entry {
    uri: string;
    constructor(parent: { uri: string }, name: string) {
      this.uri = `${parent.uri}/${name}`;
    }
    create() {}
    write(text: string) {
      mockFiles.set(this.uri, text);
    }
  }
  return { Directory: Entry, File: Entry, Paths: { cache: { uri: 'file:///cache' } } };
});

beforeEach(() => {
  mockFiles.clear();
  jest.mocked(isAvailableAsync).mockResolvedValue(true);
  jest.useFakeTimers({ now: new Date('2026-01-02T03:00:00Z') });
});

test.each([
  ['2025-03-09T23:30:00-06:00', '2025-03-10'],
  ['ayer', '2026-01-02'],
  [undefined, '2026-01-02'],
])('an export of %s is named after %s', (exportedAt, day) => {
  expect(accountExportFilename(exportedAt)).toBe(`brivola-datos-${day}.json`);
});

test.each([
  [{ message: 'error: rate_limited today' }, 'rate_limited'],
  [{ message: 'timeout' }, 'unknown'],
  [{}, 'unknown'],
])('the refusal %j is %s', (error, code) => expect(accountExportErrorCode(error)).toBe(code));

test('a phone writes the answer unchanged and offers the file', async () => {
  const data = { exported_at: '2025-03-09', name: 'Toño' };
  await deliverAccountExport(data);
  const uri = 'file:///cache/account-export/brivola-datos-2025-03-09.json';
  expect(mockFiles.get(uri)).toBe('{\n  "exported_at": "2025-03-09",\n  "name": "Toño"\n}');
  expect(shareAsync).toHaveBeenCalledWith(
    uri,
    expect.objectContaining({ mimeType: 'application/json' }),
  );
});

test('without a share sheet nothing is written, and one that fails is reported', async () => {
  jest.mocked(isAvailableAsync).mockResolvedValueOnce(false);
  await expect(deliverAccountExport({})).rejects.toMatchObject({ code: 'share_unavailable' });
  expect(mockFiles.size).toBe(0);

  jest.mocked(shareAsync).mockRejectedValueOnce(new Error('busy'));
  await expect(deliverAccountExport({})).rejects.toMatchObject({ code: 'write_failed' });
});
