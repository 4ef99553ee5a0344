import { View } from 'react-native';
import { SvgXml } from 'react-native-svg';

type IllustrationProps = {
  /** A whole SVG document, with colours that are the same in both themes. */
  drawing: string;
  /** Width over height. */
  aspect: number;
  size?: number;
};

export function Illustration({ drawing, aspect, size = 180 }: IllustrationProps) {
  return (
    <View aria-hidden>
      <SvgXml xml={drawing} width={size} height={size / aspect} />
    </View>
  );
}
