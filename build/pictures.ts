/*
 * Makes the PNG pictures in public/ from the Phosphor icons, and from the drawings in build/drawings/, which have the
 * same paths as their pictures.
 */
import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { icons } from '@iconify-json/ph'
import { Resvg } from '@resvg/resvg-js'
import { menu } from '../server/menu'
import { png } from './png'

const blue = '#2765d7'
const sky = '#1b93cc'
const teal = '#0f9488'
const green = '#3a9d4a'
const amber = '#c98500'
const orange = '#ea7317'
const red = '#e0524a'
const pink = '#d3508a'
const purple = '#7759cf'
const slate = '#5b6b86'
const grey = '#999999'

/** The icon colour of each group of the workbench. */
const menuColors: Record<string, string> = {
  project: blue,
  contract: purple,
  material: teal,
  site: orange,
  labour: green,
  tender: pink,
  finance: amber,
  funds: sky,
  staff: purple,
  office: blue,
  certificate: red,
  basics: slate,
  report: teal,
}

/** The icon of each tab. The current tab shows it filled. */
const tabs = {
  'static/tabBar/home': 'house',
  'static/tabBar/project': 'buildings',
  'static/tabBar/workbench': 'squares-four',
  'static/tabBar/mine': 'user',
  'static/projectBoard/project-overview': 'buildings',
  'static/projectBoard/more': 'info',
  'static/projectBoard/financial-statement': 'chart-bar',
  'static/projectBoard/course': 'kanban',
  'static/projectBoard/data-bank': 'folder-open',
}

type Glyphs = Record<string, [glyph: string, color: string]>

/** Icons without a background. */
const bare: Glyphs = {
  'brv2/workbench/project_no': ['chart-donut', grey],
  'brv2/workbench/project_active': ['chart-donut-fill', blue],
  'brv2/workbench/project_ls_no': ['list-dashes', grey],
  'brv2/workbench/project_ls_active': ['list-dashes-fill', blue],
  'brv2/workbench/project_pj_no': ['receipt', grey],
  'brv2/workbench/project_pj_active': ['receipt-fill', blue],
  'brv2/workbench/Group_1643': ['upload-simple-bold', blue],
  'brv2/home/username': ['user-fill', '#ffffff'],
  'brv2/home/openIcon': ['caret-down', grey],
  'brv2/home/clearIcon': ['caret-up', grey],
  'static/common/add': ['plus-circle-fill', blue],
  'static/common/alteration-icon': ['user-switch-duotone', blue],
  'static/common/book-icon': ['book-open-text-duotone', blue],
  'static/common/copy-icon': ['copy', blue],
  'static/common/delete-icon': ['trash', '#f56c6c'],
  'static/common/down-icon': ['caret-down-bold', grey],
  'static/common/file-type-icon': ['file-text-duotone', blue],
  'static/common/magnifying-icon': ['magnifying-glass', grey],
  'static/common/phone-icon': ['phone-fill', blue],
  'static/common/set-icon': ['gear-six', blue],
  'static/common/tender-icon': ['gavel-duotone', blue],
  'static/my/communicate-icon': ['address-book-duotone', blue],
  'static/my/safety-icon': ['shield-check-duotone', blue],
  'static/my/privacy-user': ['file-text-duotone', blue],
  'static/my/privacy-page': ['lock-key-duotone', blue],
  'static/my/quit-icon': ['sign-out-duotone', blue],
  'static/projectBoard/course-icon': ['list-bold', '#ffffff'],
  'static/sign/pre-sign': ['caret-circle-double-up-fill', grey],
  'static/sign/after-sign': ['caret-circle-double-down-fill', '#6bc75f'],
  'static/sign/hand-sign': ['arrow-circle-right-fill', grey],
}

/** Icons on a background in a light tint of their colour. */
const tiles: Glyphs = {
  'brv2/home/Group_1489': ['paper-plane-tilt', blue],
  'brv2/home/Group_1490': ['chat-circle-dots', orange],
  'brv2/home/Group_1491': ['stamp', red],
  'brv2/home/Group_1492': ['check-circle', green],
  'brv2/home/worker_1': ['note-pencil', blue],
  'brv2/home/worker_2': ['tray-arrow-down', teal],
  'brv2/home/worker_3': ['calendar-dots', purple],
  'brv2/workbench/Group_1603': ['certificate', blue],
  'brv2/workbench/Group_1604': ['seal-check', red],
  'brv2/workbench/Group_1605': ['graduation-cap', purple],
  'brv2/workbench/Group_1606': ['users-three', teal],
  'brv2/workbench/Group_1607': ['hard-hat', orange],
  'brv2/workbench/Group_1608': ['wrench', sky],
  'brv2/workbench/Group_1609': ['lightning', amber],
  'brv2/workbench/Group_1623': ['folders', blue],
  'brv2/workbench/Group_1624': ['building-office', purple],
  'brv2/workbench/Group_1625': ['medal', amber],
  'brv2/workbench/Group_1626': ['shield-check', green],
  'brv2/workbench/Group_1627': ['scroll', orange],
  'brv2/workbench/Group_1628': ['bank', sky],
  'brv2/workbench/Group_1629': ['seal-check', red],
  'brv2/workbench/Group_1630': ['identification-card', teal],
  'brv2/workbench/Group_1631': ['trophy', amber],
  'brv2/workbench/Group_1632': ['leaf', green],
  'brv2/workbench/Group_1633': ['handshake', pink],
  'brv2/workbench/Group_1634': ['copyright', purple],
  'brv2/workbench/Group_1635': ['folder-star', slate],
  'brv2/workbench/skhj': ['hand-arrow-down', blue],
  'brv2/workbench/fkhj': ['hand-arrow-up', orange],
  'brv2/workbench/kkje': ['scissors', red],
  'brv2/workbench/zkje': ['hourglass-medium', purple],
  'brv2/workbench/kyzj': ['wallet', green],
  'static/projectBoard/proceeds-icon': ['hand-arrow-up', orange],
  'static/projectBoard/allocate-funds-icon': ['hand-arrow-down', blue],
  'static/projectBoard/bill1': ['receipt', blue],
  'static/projectBoard/bill2': ['tray-arrow-down', teal],
  'static/projectBoard/bill3': ['globe-hemisphere-east', purple],
}

/** An icon in a square of the given size, with a margin on each side. */
function glyph(name: string, color: string, size: number, margin = 0, ground = '') {
  const icon = icons.icons[name]
  if (!icon) throw new Error(`The icon set has no ${name}`)
  const inner = size - 2 * margin
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}">${ground}
    <svg x="${margin}" y="${margin}" width="${inner}" height="${inner}" viewBox="0 0 256 256" color="${color}">
      ${icon.body}
    </svg></svg>`
}

function tile(name: string, color: string) {
  const tint = `<rect width="96" height="96" rx="24" fill="#fff"/>
    <rect width="96" height="96" rx="24" fill="${color}" fill-opacity=".12"/>`
  return glyph(`${name}-duotone`, color, 96, 20, tint)
}

function make(path: string, svg: string) {
  const { pixels, width, height } = new Resvg(svg, {
    font: { defaultFontFamily: 'Noto Sans CJK SC' },
  }).render()
  const file = `public/${path}.png`
  mkdirSync(dirname(file), { recursive: true })
  writeFileSync(file, png(pixels, width, height))
}

for (const [path, name] of Object.entries(tabs)) {
  make(path, glyph(name, grey, 72))
  make(`${path}_active`, glyph(`${name}-fill`, blue, 72))
}
for (const [path, [name, color]] of Object.entries(bare)) make(path, glyph(name, color, 72))
for (const [path, [name, color]] of Object.entries(tiles)) make(path, tile(name, color))

rmSync('public/static/menu', { recursive: true, force: true })
for (const { icon } of menu.flatMap(group => group.modules.flatMap(module => module.tiles))) {
  const [, path = '', group = '', name = ''] = /^\/(static\/menu\/(\w+)-(.+))\.png$/.exec(icon) ?? []
  if (path) make(path, tile(name, menuColors[group] ?? blue))
}

for (const file of readdirSync('build/drawings', { recursive: true, encoding: 'utf8' }))
  if (file.endsWith('.svg')) make(file.slice(0, -4), readFileSync(`build/drawings/${file}`, 'utf8'))
