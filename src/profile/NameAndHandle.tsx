import type { ReactNode } from 'react';
import { View } from 'react-native';

import { Text } from '@/ui/controls/Text';

import { ProfileCard } from './profile-card';

type NameAndHandleProps = { name: string; username: string; children?: ReactNode };

/** The column beside a profile's avatar; further lines follow the two. */
export function NameAndHandle({ name, username, children }: NameAndHandleProps) {
  return (
    <View style={ProfileCard.info}>
      <Text accessibilityRole="header" rung="title" serif>
        {name}
      </Text>
      <Text rung="label" color="textSecondary">
        @{username}
      </Text>
      {children}
    </View>
  );
}
