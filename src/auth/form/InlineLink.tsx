import { Link, type Href } from 'expo-router';

import { Text } from '@/ui/controls/Text';
import { useTheme } from '@/ui/theme';
import { Space, TypeWeight } from '@/ui/tokens';

type InlineLinkProps = { href: Href; replace?: boolean; children: string };

/** A link inside a line of text, whose size it takes. */
export function InlineLink({ href, replace, children }: InlineLinkProps) {
  const { accentOnChrome } = useTheme();
  return (
    <Link
      href={href}
      replace={replace}
      style={{ color: accentOnChrome, fontWeight: TypeWeight.semibold }}
    >
      {children}
    </Link>
  );
}

type OtherWayProps = { question: string; href: Href; label: string };

/** The line under a form that leads from logging in to signing up, and back. */
export function OtherWay({ question, href, label }: OtherWayProps) {
  return (
    <Text color="textSecondary" style={{ paddingTop: Space.sm, textAlign: 'center' }}>
      {question}{' '}
      <InlineLink replace href={href}>
        {label}
      </InlineLink>
    </Text>
  );
}
