import { Illustration } from './Illustration';

const MIRRORED = 'translate(594.7 0) scale(-1 1)';

const LEAVES = [
  'translate(150 250) rotate(-52)',
  'translate(170 190) rotate(-22) scale(0.93)',
  'translate(120 350) rotate(-78) scale(0.68)',
]
  .map(
    (place) => `<g transform="${place}">
      <path d="M0 0C42 -42 38 -128 0 -170C-38 -128 -42 -42 0 0Z" fill="#FBE3DC"/>
      <path d="M0 10V-146M-19 -51L0 -34L19 -51M-17 -78L0 -61L17 -78M-15 -105L0 -88L15 -105M-13 -133L0 -116L13 -133" stroke="#FDF1EC" stroke-width="4"/>
    </g>`,
  )
  .join('');

const FINGERS = [
  { line: 'M158 296Q187 289 216 300', tip: 'translate(218 300) rotate(21)' },
  { line: 'M148 267Q190 260 232 269', tip: 'translate(234 269) rotate(12)' },
  { line: 'M146 237Q191 227 236 234', tip: 'translate(238 234) rotate(9)' },
  { line: 'M150 207Q188 192 226 199', tip: 'translate(228 199) rotate(10)' },
];

function hand({ skin, crease, nail, sleeve }: Record<string, string>) {
  const fingers = FINGERS.map(
    ({ line, tip }) => `<path d="${line}" stroke="${crease}" stroke-width="34"/>
      <path d="${line}" stroke="${skin}" stroke-width="28.5"/>
      <rect x="-9" y="-6.5" width="17" height="13" rx="6.5" fill="${nail}" transform="${tip}"/>`,
  );
  return `<path d="M58 470C84 404 112 352 140 300" stroke="${skin}" stroke-width="66"/>
    <path d="M118 214C136 176 182 178 190 204C196 250 194 286 178 310C168 328 120 334 108 306C98 276 104 242 118 214Z" fill="${skin}"/>
    <path d="M12 540C36 470 78 398 108 350" stroke="${sleeve}" stroke-width="104" stroke-linecap="butt"/>
    <path d="M66 322L154 374" stroke="#FFFFFF" stroke-width="24"/>
    ${fingers.join('')}`;
}

const DRAWING = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 594.7355 500" fill="none" stroke-linecap="round" stroke-linejoin="round">
  <defs>
    <clipPath id="favorites-heart">
      <path d="M297 336C232 292 186 250 186 198C186 160 214 134 247 134C269 134 287 146 297 166C307 146 325 134 347 134C380 134 408 160 408 198C408 250 362 292 297 336Z"/>
    </clipPath>
    <clipPath id="favorites-page">
      <path d="M8 0H588V300C588 408 458 492 298 492C138 492 8 408 8 300Z"/>
    </clipPath>
  </defs>
  <path d="M8 300C8 200 60 150 124 112C180 78 206 22 298 22C392 22 416 78 472 112C536 150 588 200 588 300C588 408 458 492 298 492C138 492 8 408 8 300Z" fill="#FDF1EC"/>
  ${LEAVES}
  <g transform="${MIRRORED}">${LEAVES}</g>
  <circle cx="88" cy="72" r="13" fill="#FBE3DC"/>
  <circle cx="512" cy="80" r="17" fill="#FBE3DC"/>
  <circle cx="50" cy="112" r="7" fill="#FBE3DC"/>
  <circle cx="552" cy="126" r="8" fill="#FBE3DC"/>
  <g clip-path="url(#favorites-page)">
    <g transform="translate(-15 12) scale(1.05)">
      <path d="M158 176L113 158M180 138L156 117M213 108L186 68M253 89L244 58M341 89L350 58M381 108L408 68M414 138L438 117M436 176L481 158" stroke="#F5C86A" stroke-width="8"/>
      <path d="M297 150C262 136 254 104 272 82C274 96 282 98 284 92C286 70 292 58 304 44C302 66 318 74 320 92C324 96 328 92 328 84C342 108 332 138 297 150Z" fill="#F5C86A"/>
      <path d="M298 148C282 140 280 122 290 110C292 118 298 116 300 102C312 114 318 138 298 148Z" fill="#FF3C14"/>
      <path d="M297 336C232 292 186 250 186 198C186 160 214 134 247 134C269 134 287 146 297 166C307 146 325 134 347 134C380 134 408 160 408 198C408 250 362 292 297 336Z" fill="#FF3C14"/>
      <g clip-path="url(#favorites-heart)">
        <path d="M420 120V360H270C350 300 380 230 352 130Z" fill="#E02F0B"/>
        <path d="M222 196C222 176 234 164 250 162" stroke="#FFFFFF" stroke-opacity="0.55" stroke-width="9"/>
      </g>
      <path d="M297 196L303 214L320 206L313 224L331 230L313 237L320 254L303 247L297 265L290 247L273 254L280 237L262 230L280 224L273 206L290 214Z" fill="#F5C86A"/>
      <circle cx="297" cy="230" r="9" fill="#AB2007"/>
      ${hand({ skin: '#D4A181', crease: '#B98262', nail: '#EBC7AE', sleeve: '#7C8A5E' })}
      <g transform="${MIRRORED}">
        ${hand({ skin: '#8C5637', crease: '#6E4027', nail: '#C08C6C', sleeve: '#F5C86A' })}
      </g>
    </g>
  </g>
</svg>`;

/** Two people hold a burning heart, the kind hung up as thanks for a wish come true. */
export function FavoritesIllustration({ size }: { size?: number }) {
  return <Illustration drawing={DRAWING} aspect={1.189471} size={size} />;
}
