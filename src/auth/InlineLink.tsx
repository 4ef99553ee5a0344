import { Link, type Href } from 'expo-router';

import { useTheme } from '@/ui/theme';
import { TypeWeight } from '@/ui/tokens';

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
