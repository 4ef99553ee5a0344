import type { ReactNode } from 'react';
import { Platform } from 'react-native';

import { useBottomSafeInset } from '@/ui/device';
import { FormScreen } from '@/ui/fields/FormScreen';

type FormPageProps = {
  /** The address under which a password manager keeps the password that is set here. */
  account?: string;
  children: ReactNode;
};

/** A scrolling form page below a header, whose end stays reachable while the keyboard is up. */
export function FormPage({ account, children }: FormPageProps) {
  const paddingBottom = useBottomSafeInset();
  return (
    <FormScreen scroll style={{ paddingBottom }}>
      {Platform.OS === 'web' ? <BrowserForm account={account}>{children}</BrowserForm> : children}
    </FormScreen>
  );
}

/** Tells password managers which fields belong together; the screens beneath are in the page too. */
function BrowserForm({ account, children }: FormPageProps) {
  return (
    <form noValidate onSubmit={(event) => event.preventDefault()} style={{ display: 'contents' }}>
      {account && <input hidden readOnly autoComplete="username" value={account} />}
      {children}
    </form>
  );
}
