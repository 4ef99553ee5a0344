import { Illustration } from './Illustration';

const DRAWING = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 336.412 500" fill="none" stroke-linecap="round" stroke-linejoin="round">
  <defs>
    <clipPath id="conversation-screen">
      <path d="M142 42H276Q296 42 296 62V424Q296 444 276 444H142Q122 444 122 424V62Q122 42 142 42Z"/>
    </clipPath>
  </defs>
  <g fill-opacity="0.2">
    <circle cx="150" cy="262" r="148" fill="#F5C86A"/>
    <circle cx="44" cy="74" r="30" fill="#FF3C14"/>
    <path d="M84 24L96 40L84 56L72 40Z" fill="#E02F0B"/>
    <path d="M322 300L336 320L322 340L308 320Z" fill="#FF3C14"/>
    <path d="M16 396L28 412L16 428L4 412Z" fill="#F5C86A"/>
  </g>
  <path d="M140 22H290Q322 22 322 54V434Q322 466 290 466H140Q108 466 108 434V54Q108 22 140 22Z" fill="#DDD5C9"/>
  <path d="M136 22H282Q312 22 312 52V436Q312 466 282 466H136Q106 466 106 436V52Q106 22 136 22Z" fill="#F5F2EF"/>
  <path d="M142 42H276Q296 42 296 62V424Q296 444 276 444H142Q122 444 122 424V62Q122 42 142 42Z" fill="#4A3226"/>
  <path d="M190 32H228" stroke="#DDD5C9" stroke-width="5"/>
  <g clip-path="url(#conversation-screen)">
    <circle cx="226" cy="212" r="92" fill="#AB2007"/>
    <path d="M122 60L180 42H122Z" fill="#FFFFFF" fill-opacity="0.2"/>
    <g transform="rotate(-7 230 460)">
      <path d="M262 150C292 170 286 236 262 262C250 266 238 264 232 260Z" fill="#241A12"/>
      <path d="M160 460C152 372 168 312 210 296C262 284 306 306 318 352V460Z" fill="#F5C86A"/>
      <path d="M262 460C270 400 268 350 252 300C292 304 314 326 318 352V460Z" fill="#000000" fill-opacity="0.1"/>
      <path d="M204 246L246 240L250 300C240 316 216 318 206 302Z" fill="#D4A181"/>
      <path d="M206 272C220 282 238 276 247 262L248 282C236 296 216 294 206 284Z" fill="#000000" fill-opacity="0.1"/>
      <path d="M176 196C174 160 196 138 224 140C252 142 266 166 262 200C258 236 240 260 214 260C190 260 178 232 176 196Z" fill="#D4A181"/>
      <path d="M172 190C166 142 198 118 232 124C272 130 286 166 272 214C268 226 262 230 258 226C262 206 258 190 248 180C222 182 196 174 184 162C182 172 178 184 172 190Z" fill="#241A12"/>
      <circle cx="252" cy="116" r="24" fill="#241A12"/>
      <path d="M186 196Q193 189 201 194M222 192Q230 186 238 192" stroke="#241A12" stroke-width="4.5"/>
      <circle cx="195" cy="206" r="3.6" fill="#241A12"/>
      <circle cx="229" cy="204" r="3.6" fill="#241A12"/>
      <path d="M209 206C206 214 202 219 205 222Q209 225 214 223" stroke="#B37C5B" stroke-width="3.5"/>
      <path d="M194 234Q210 240 228 231Q222 248 210 248Q199 247 194 234Z" fill="#FFFFFF"/>
      <circle cx="260" cy="224" r="6" fill="#F5C86A"/>
      <path d="M302 452C296 420 288 396 278 366" stroke="#000000" stroke-opacity="0.12" stroke-width="48"/>
      <path d="M302 452C296 420 288 396 278 366" stroke="#F5C86A" stroke-width="40"/>
      <path d="M262 360L290 350" stroke="#FFFFFF" stroke-width="9"/>
      <path d="M274 346L268 324" stroke="#D4A181" stroke-width="21"/>
      <path d="M259 314L245 290M265 310L258 280M272 309L273 280M277 314L286 291M260 324L243 316" stroke="#D4A181" stroke-width="10"/>
      <ellipse cx="268" cy="318" rx="15" ry="15" fill="#D4A181"/>
      <path d="M172 460C170 430 172 408 178 386" stroke="#000000" stroke-opacity="0.12" stroke-width="5"/>
    </g>
  </g>
  <path d="M60 360C56 400 54 430 53 476" stroke="#33241A" stroke-width="30" stroke-linecap="butt"/>
  <path d="M84 360C90 400 94 430 97 476" stroke="#4A3226" stroke-width="30" stroke-linecap="butt"/>
  <path d="M38 474H67C78 478 84 482 84 490H38ZM81 474H111C122 478 128 482 128 490H81Z" fill="#E02F0B"/>
  <path d="M38 490H84M81 490H128" stroke="#DDD5C9" stroke-width="5"/>
  <path d="M46 284C26 312 24 336 42 356" stroke="#AB2007" stroke-width="23"/>
  <path d="M68 238H88V268H68Z" fill="#B98262"/>
  <path d="M38 282C42 264 58 256 76 256C94 256 106 264 108 282C111 312 110 342 110 374C86 382 58 382 36 374C34 342 34 312 38 282Z" fill="#FF3C14"/>
  <path d="M38 282C42 264 54 258 66 256C58 296 58 342 62 379C52 378 44 376 36 374C34 342 34 312 38 282Z" fill="#E02F0B"/>
  <path d="M66 256L80 276L92 257Z" fill="#F5F2EF"/>
  <path d="M62 252C60 262 66 274 80 280M96 252C98 262 92 274 80 280" stroke="#AB2007" stroke-width="7"/>
  <path d="M81 282L83 378" stroke="#F5F2EF" stroke-width="2.5"/>
  <path d="M40 364C62 371 88 371 109 364" stroke="#AB2007" stroke-width="3"/>
  <g transform="rotate(5 78 230)">
    <path d="M58 214C58 196 68 188 80 188C94 188 101 198 101 212L106 224L101 227C101 242 94 250 82 250C68 250 58 236 58 214Z" fill="#D4A181"/>
    <path d="M52 222C48 196 58 176 82 176C98 176 108 186 106 200C98 196 90 200 78 202C76 210 72 212 72 220C66 214 62 220 66 230C66 236 62 238 60 236C56 232 53 228 52 222Z" fill="#241A12"/>
    <circle cx="93" cy="214" r="2.6" fill="#241A12"/>
    <path d="M87 207Q92 203 98 206" stroke="#241A12" stroke-width="3"/>
    <path d="M88 235Q94 238 100 233" stroke="#241A12" stroke-width="3"/>
  </g>
  <path d="M92 284C104 318 124 326 126 288" stroke="#000000" stroke-opacity="0.12" stroke-width="29"/>
  <path d="M92 284C104 318 124 326 126 288" stroke="#FF3C14" stroke-width="24"/>
  <path d="M126 282V268" stroke="#D4A181" stroke-width="13"/>
  <path d="M124 260L119 244M127 259L128 241M131 260L137 245M121 265L112 257" stroke="#D4A181" stroke-width="6.5"/>
  <circle cx="127" cy="263" r="9" fill="#D4A181"/>
</svg>`;

/** Somebody waves to a person who leans out of a large phone. */
export function ConversationIllustration({ size }: { size?: number }) {
  return <Illustration drawing={DRAWING} aspect={0.672824} size={size} />;
}
