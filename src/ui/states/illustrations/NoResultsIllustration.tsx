import { Illustration } from './Illustration';

const DRAWING = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 310.242 500" fill="none" stroke-linecap="round" stroke-linejoin="round">
  <defs>
    <clipPath id="no-results-pot">
      <path d="M75 359L239 355L223 463Q221 475 209 475L107 478Q95 478 93 467Z"/>
    </clipPath>
  </defs>
  <g stroke="#FFFFFF">
    <path d="M154 330C150 250 151 176 156 112" stroke-width="130"/>
    <path d="M152 268C94 268 64 248 58 176" stroke-width="88"/>
    <path d="M158 226C206 224 238 204 246 140" stroke-width="84"/>
    <path d="M58 322Q57 314 66 314L246 311Q255 311 255 319L257 348Q257 357 248 357L68 361Q59 361 59 352ZM75 359L239 355L223 463Q221 475 209 475L107 478Q95 478 93 467Z" stroke-width="32" fill="#FFFFFF"/>
    <circle cx="160" cy="50" r="34" stroke-width="14" fill="#FFFFFF"/>
    <circle cx="252" cy="106" r="22" stroke-width="16" fill="#FFFFFF"/>
  </g>
  <g stroke="#000000">
    <path d="M154 330C150 250 151 176 156 112" stroke-width="105"/>
    <path d="M152 268C94 268 64 248 58 176" stroke-width="63"/>
    <path d="M158 226C206 224 238 204 246 140" stroke-width="59"/>
  </g>
  <g stroke="#7C8A5E">
    <path d="M152 268C94 268 64 248 58 176" stroke-width="51"/>
    <path d="M158 226C206 224 238 204 246 140" stroke-width="47"/>
    <path d="M154 330C150 250 151 176 156 112" stroke-width="93"/>
  </g>
  <g stroke="#000000" stroke-width="5">
    <path d="M126 120L119.0 120.5M126 120L121.0 115.1M126 250L121.1 245.0M126 250L126.5 243.0M184 252L183.5 245.0M184 252L188.9 247.0M122 298L116.3 293.9M122 298L121.3 291.0M188 296L188.7 289.0M188 296L193.7 291.9M154 276L151.2 269.6M154 276L156.8 269.6M50 190L43.0 190.5M50 190L45.0 185.1M66 232L64.1 238.7M66 232L59.7 235.1M92 242L92.7 235.0M92 242L97.7 237.9M72 166L69.2 159.6M72 166L74.8 159.6M106 262L99.6 264.8M106 262L99.6 259.2M234 150L228.2 153.9M234 150L227.2 148.3M256 170L263.0 169.5M256 170L261.0 174.9M230 198L235.7 202.1M230 198L230.7 205.0M208 206L201.7 202.9M208 206L206.1 199.3M154 96L150.6 89.9M154 96L156.3 89.4" stroke-width="4"/>
    <path d="M187 100C192 112 193 126 192 142M183 124C184 132 184 138 184 144" stroke-width="4"/>
  </g>
  <g>
    <path d="M130 168Q136 160 144 165M170 163Q178 157 185 164" stroke="#000000" stroke-width="5"/>
    <ellipse cx="139" cy="183" rx="5.5" ry="7.5" fill="#000000"/>
    <ellipse cx="177" cy="181" rx="5.5" ry="7.5" fill="#000000"/>
    <circle cx="141" cy="180" r="2" fill="#FFFFFF"/>
    <circle cx="179" cy="178" r="2" fill="#FFFFFF"/>
    <path d="M150 203Q155 197 160 201T170 200" stroke="#000000" stroke-width="5"/>
    <ellipse cx="124" cy="197" rx="8" ry="5.5" fill="#FF6B4A"/>
    <ellipse cx="190" cy="194" rx="8" ry="5.5" fill="#FF6B4A"/>
  </g>
  <g fill="#FF6B4A" stroke="#000000" stroke-width="5">
    <ellipse cx="162.6" cy="31.2" rx="11" ry="14.5" transform="rotate(8 162.6 31.2)"/>
    <ellipse cx="176.4" cy="40.3" rx="11" ry="14.5" transform="rotate(59 176.4 40.3)"/>
    <ellipse cx="177.8" cy="56.8" rx="11" ry="14.5" transform="rotate(111 177.8 56.8)"/>
    <ellipse cx="165.8" cy="68.1" rx="11" ry="14.5" transform="rotate(162 165.8 68.1)"/>
    <ellipse cx="149.5" cy="65.8" rx="11" ry="14.5" transform="rotate(214 149.5 65.8)"/>
    <ellipse cx="141.1" cy="51.6" rx="11" ry="14.5" transform="rotate(265 141.1 51.6)"/>
    <ellipse cx="146.9" cy="36.2" rx="11" ry="14.5" transform="rotate(317 146.9 36.2)"/>
  </g>
  <circle cx="160" cy="50" r="10.5" fill="#FFFFFF" stroke="#000000" stroke-width="5"/>
  <g fill="#FF3C14" stroke="#000000" stroke-width="4.5">
    <ellipse cx="255.9" cy="95.2" rx="8.5" ry="10.5" transform="rotate(20 255.9 95.2)"/>
    <ellipse cx="263.5" cy="106.4" rx="8.5" ry="10.5" transform="rotate(92 263.5 106.4)"/>
    <ellipse cx="255.2" cy="117.1" rx="8.5" ry="10.5" transform="rotate(164 255.2 117.1)"/>
    <ellipse cx="242.5" cy="112.4" rx="8.5" ry="10.5" transform="rotate(236 242.5 112.4)"/>
    <ellipse cx="242.9" cy="98.9" rx="8.5" ry="10.5" transform="rotate(308 242.9 98.9)"/>
  </g>
  <circle cx="252" cy="106" r="5.5" fill="#FFFFFF" stroke="#000000" stroke-width="4"/>
  <path d="M75 359L239 355L223 463Q221 475 209 475L107 478Q95 478 93 467Z" fill="#FF3C14"/>
  <g clip-path="url(#no-results-pot)">
    <path d="M70 386L250 382M80 450L240 447" stroke="#FFFFFF" stroke-width="6"/>
    <path d="M74 432L92 402L110 431L128 401L146 430L164 400L182 429L200 399L218 428L236 398L254 427" stroke="#FFFFFF" stroke-width="7"/>
    <path d="M92 421V421M128 420V420M164 419V419M200 418V418M110 411V411M146 410V410M182 409V409M218 408V408" stroke="#FFFFFF" stroke-width="8"/>
    <path d="M60 363L250 359" stroke="#000000" stroke-width="14"/>
    <path d="M226 360L206 480" stroke="#000000" stroke-opacity="0.12" stroke-width="30"/>
  </g>
  <path d="M75 359L239 355L223 463Q221 475 209 475L107 478Q95 478 93 467Z" stroke="#000000" stroke-width="6"/>
  <path d="M58 322Q57 314 66 314L246 311Q255 311 255 319L257 348Q257 357 248 357L68 361Q59 361 59 352Z" fill="#FF6B4A" stroke="#000000" stroke-width="6"/>
  <path d="M74 336L242 332" stroke="#FFFFFF" stroke-width="6" stroke-dasharray="26 12"/>
</svg>`;

/** A sticker of a potted cactus that is at a loss. */
export function NoResultsIllustration({ size }: { size?: number }) {
  return <Illustration drawing={DRAWING} aspect={0.620484} size={size} />;
}
