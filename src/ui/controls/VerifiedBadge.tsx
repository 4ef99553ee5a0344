import { useTranslate } from '../i18n';
import { Badge, type BadgeProps } from './Badge';

type VerifiedBadgeProps = Pick<BadgeProps, 'size' | 'style'> & {
  /** When the person's phone was verified. */
  verifiedAt?: string | null;
};

export function VerifiedBadge({ verifiedAt, size = 'sm', style }: VerifiedBadgeProps) {
  const { translate } = useTranslate();
  if (!verifiedAt) return null;
  return (
    <Badge
      label={translate('profile.verified.phone')}
      icon="call"
      tone="success"
      emphasis="soft"
      size={size}
      style={style}
    />
  );
}
