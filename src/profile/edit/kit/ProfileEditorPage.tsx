import { Stack } from 'expo-router';
import type { ReactNode } from 'react';
import { View } from 'react-native';

import type { Picking } from '@/data/media/usePicking';
import { Card } from '@/ui/controls/Card';
import { HeaderSlot } from '@/ui/controls/HeaderButtons';
import { Loader } from '@/ui/controls/Loader';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { headerEnd } from '@/ui/controls/useStackOptions';
import { FormScreen } from '@/ui/fields/FormScreen';
import { useTranslate } from '@/ui/i18n';
import { useGoBack, useWhileShown } from '@/ui/navigation';
import { useDiscardGuard } from '@/ui/overlays/useDiscardGuard';
import { useTheme } from '@/ui/theme';
import { Control, Radius, Space } from '@/ui/tokens';
import { useOneAtATime } from '@/ui/useOneAtATime';

type HeaderSaveActionProps = { disabled: boolean; saving: boolean; onPress: () => void };

function HeaderSaveAction({ disabled, saving, onPress }: HeaderSaveActionProps) {
  const theme = useTheme();
  const { translate } = useTranslate();
  const isOff = disabled || saving;
  return (
    <HeaderSlot>
      <View style={{ marginRight: Space.sm, opacity: isOff ? 0.42 : 1 }}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={translate('common.save')}
          aria-busy={saving}
          disabled={isOff}
          hitSlop={Space.xs}
          onPress={onPress}
          style={{
            minWidth: 72,
            minHeight: Control.sm,
            paddingHorizontal: Space.lg,
            alignItems: 'center',
            justifyContent: 'center',
            borderRadius: Radius.pill,
            backgroundColor: theme.tintSoft,
          }}
        >
          <Text
            rung="label"
            weight="heavy"
            color="onTintSoft"
            scale="chrome"
            style={{ opacity: saving ? 0 : 1 }}
          >
            {translate('common.save')}
          </Text>
          {saving && <Loader size={16} color={theme.onTintSoft} style={{ position: 'absolute' }} />}
        </Pressable>
      </View>
    </HeaderSlot>
  );
}

type ProfileEditorPageProps = {
  dirty: boolean;
  valid?: boolean;
  saving: boolean;
  /** Where the page has a photo, which a save may be waiting for. */
  picking?: Picking;
  /** Answers whether the change is stored; it tells of a failure itself. */
  onSave: () => Promise<boolean>;
  children: ReactNode;
};

/** The frame of a field's editor: saves from the header, and asks before changes are thrown away. */
export function ProfileEditorPage({
  dirty,
  valid = true,
  saving,
  picking,
  onSave,
  children,
}: ProfileEditorPageProps) {
  const goBack = useGoBack('/account/edit-profile');
  const whileShown = useWhileShown();
  const oneAtATime = useOneAtATime();
  const isUnsaved = dirty || picking?.isPicking === true;
  const allowExit = useDiscardGuard(isUnsaved && !saving, picking?.withdraw);

  async function save() {
    if (!(await onSave())) return;
    whileShown(() => {
      allowExit();
      goBack();
    });
  }

  const saveAction = (
    <HeaderSaveAction
      disabled={!dirty || !valid}
      saving={saving || picking?.isAwaited === true}
      onPress={() => oneAtATime(save)}
    />
  );

  return (
    <FormScreen scroll>
      <Stack.Screen options={headerEnd(saveAction)} />
      <Card style={{ padding: Space.xl, gap: Space.lg }}>{children}</Card>
    </FormScreen>
  );
}
