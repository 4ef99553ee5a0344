import { ScrollView, type ScrollViewProps } from 'react-native';

export type RailProps = Pick<
  ScrollViewProps,
  'children' | 'style' | 'contentContainerStyle' | 'keyboardShouldPersistTaps'
>;

/** A row that scrolls sideways, without a scroll bar. */
export function Rail(props: RailProps) {
  return <ScrollView horizontal showsHorizontalScrollIndicator={false} {...props} />;
}
