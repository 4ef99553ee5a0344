import { useIsMutating, useMutation, useQueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';

import { AccountExportError, accountExportErrorCode, type AccountExport } from './account-export';
import { deliverAccountExport } from './deliver';

const mutationKey = ['account-export'];

/** One export at a time, also across visits of the screen: a day allows only a few. */
export function useExportAccountData() {
  const cache = useQueryClient();
  const { mutateAsync } = useMutation({
    mutationKey,
    async mutationFn() {
      const { data, error } = await supabase.rpc('export_account_data');
      if (error) throw new AccountExportError(accountExportErrorCode(error), error);
      await deliverAccountExport(data as AccountExport);
    },
  });
  return {
    isExporting: useIsMutating({ mutationKey }) > 0,
    async exportData() {
      if (cache.isMutating({ mutationKey }) === 0) await mutateAsync();
    },
  };
}
