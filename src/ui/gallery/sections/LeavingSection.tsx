import { useState } from 'react';
import { View } from 'react-native';

import { Button } from '../../controls/Button';
import { BottomBar } from '../../fields/BottomBar';
import { TextField } from '../../fields/TextField';
import { useTranslate } from '../../i18n';
import { useGoBack } from '../../navigation';
import { confirm } from '../../overlays/dialogs';
import { useExitGuard } from '../../overlays/useExitGuard';

/** A form that asks before it is left with something typed. */
export function LeavingSection() {
  const { translate } = useTranslate();
  const goBack = useGoBack('/gallery');
  const [note, setNote] = useState('');

  const allowExit = useExitGuard(note !== '', () =>
    confirm({
      title: translate('profile.edit.discardTitle'),
      message: translate('profile.edit.discardMessage'),
      tone: 'danger',
      confirmLabel: translate('profile.edit.discardAction'),
      cancelLabel: translate('common.cancel'),
    }),
  );

  function save() {
    allowExit();
    goBack();
  }

  return (
    <View style={{ minHeight: 280 }}>
      <TextField label="Nota" value={note} onChangeText={setNote} />
      <BottomBar>
        <Button title={translate('common.save')} onPress={save} style={{ flexGrow: 1 }} />
      </BottomBar>
    </View>
  );
}
