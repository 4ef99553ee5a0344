import { render, screen } from '@testing-library/react-native';
import { FlatList, Text } from 'react-native';

import { PlatformWindow } from './PlatformWindow.ios';

jest.mock('react-native-screens', () => ({ FullWindowOverlay: 'FullWindowOverlay' }));
jest.unmock('react-native/Libraries/Components/ScrollView/ScrollView');
jest.unmock('react-native/Libraries/Modal/Modal');

test('a list in a window on iOS scrolls by itself, also when a row of another list opened it', () => {
  const rows = (
    <FlatList testID="inner" data={['León']} renderItem={({ item }) => <Text>{item}</Text>} />
  );
  render(
    <FlatList
      data={['opener']}
      renderItem={() => <PlatformWindow onRequestClose={() => {}}>{rows}</PlatformWindow>}
    />,
  );

  expect(screen.getByTestId('inner').type).toBe('RCTScrollView');
});
