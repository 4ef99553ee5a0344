import { Text, View, type ColorValue } from 'react-native';

import { Photo } from '@/data/media/Photo';
import { Avatar } from '@/ui/controls/Avatar';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { ClampedText } from '@/ui/controls/Text';
import { useIsLargeText } from '@/ui/device';
import { useTheme, useTone, type ToneName } from '@/ui/theme';
import { Layout, Radius, rung, Space } from '@/ui/tokens';

export const NotificationContentGap = Space.md;

const PICTURE_SIZE = 44;

const disc = (size: number) =>
  ({
    width: size,
    height: size,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: Radius.pill,
  }) as const;

/** What a notification or a message says, wherever it is shown. */
export type NotificationWords = {
  title: string;
  body?: string;
  icon: IconName;
  tone: ToneName;
  actor?: { name?: string; avatarUrl?: string };
  thumbnailUrl?: string;
};

type NotificationContentProps = NotificationWords & {
  unread?: boolean;
  showUnreadDot?: boolean;
  timeLabel?: string;
  /** The colour behind the row. */
  collarColor: ColorValue;
  maxFontSizeMultiplier?: number;
};

/** Picture, texts and thumbnail; the caller puts them in a row, `NotificationContentGap` apart. */
export function NotificationContent({
  title,
  body,
  thumbnailUrl,
  unread = false,
  showUnreadDot = false,
  timeLabel,
  maxFontSizeMultiplier,
  ...picture
}: NotificationContentProps) {
  const theme = useTheme();
  const isTimeBelow = useIsLargeText();
  return (
    <>
      <Picture {...picture} />
      <View style={Layout.textColumn}>
        <View style={[Layout.row2, isTimeBelow && { flexWrap: 'wrap', rowGap: 0 }]}>
          <ClampedText
            fullText={title}
            lines={1}
            maxFontSizeMultiplier={maxFontSizeMultiplier}
            style={[
              rung('body', unread ? 'heavy' : 'bold'),
              { color: theme.text },
              isTimeBelow ? { width: '100%' } : { flex: 1 },
            ]}
          />
          {showUnreadDot && <View style={[disc(7), { backgroundColor: theme.tint }]} />}
          {timeLabel ? (
            <Text
              maxFontSizeMultiplier={maxFontSizeMultiplier}
              style={[rung('micro', 'plain'), { flexShrink: 0, color: theme.textSecondary }]}
            >
              {timeLabel}
            </Text>
          ) : null}
        </View>
        {body ? (
          <ClampedText
            fullText={body}
            lines={2}
            maxFontSizeMultiplier={maxFontSizeMultiplier}
            style={[
              rung('label', 'plain'),
              { lineHeight: 18, color: unread ? theme.text : theme.textSecondary },
            ]}
          />
        ) : null}
      </View>
      {thumbnailUrl ? (
        <Photo
          uri={thumbnailUrl}
          displayWidth={PICTURE_SIZE}
          priority="low"
          style={{
            width: PICTURE_SIZE,
            height: PICTURE_SIZE,
            borderRadius: Radius.sm,
            backgroundColor: theme.photoWell,
          }}
        />
      ) : null}
    </>
  );
}

type PictureProps = Pick<NotificationContentProps, 'icon' | 'tone' | 'actor' | 'collarColor'>;

function Picture({ icon, tone, actor, collarColor }: PictureProps) {
  const { soft, onSoft } = useTone(tone);
  if (!actor) {
    return (
      <View style={[disc(PICTURE_SIZE), { backgroundColor: soft }]}>
        <Icon name={icon} color={onSoft} />
      </View>
    );
  }
  return (
    <View>
      <Avatar size={PICTURE_SIZE} avatarUrl={actor.avatarUrl} name={actor.name} />
      <View
        style={[
          disc(20),
          { position: 'absolute', right: -Space.xs, bottom: -Space.xs },
          { borderWidth: 2, borderColor: collarColor, backgroundColor: soft },
        ]}
      >
        <Icon name={icon} size="xs" color={onSoft} />
      </View>
    </View>
  );
}
