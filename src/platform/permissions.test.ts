import { beforeEach, expect, test, vi } from 'vitest'

const device = vi.hoisted(() => ({ isPhone: true, platformName: 'android' }))
const system = vi.hoisted(() => ({ permissionState: vi.fn(), requestPermission: vi.fn() }))
vi.mock('./device', () => device)
vi.mock('./phoneServices', () => system)

const { checkDevicePermission, permissionPanelView } = await import('./permissions')
const camera = { permissionID: 'CAMERA', title: '相机', content: '字'.repeat(30) }

/** The result of the check, fulfilled or rejected. */
const outcome = (request = camera) =>
  checkDevicePermission(request).then(
    fulfilled => ({ fulfilled }),
    rejected => ({ rejected }),
  )

beforeEach(() => {
  device.platformName = 'android'
  system.permissionState.mockReset().mockResolvedValue('prompt')
  system.requestPermission.mockReset()
})

test.each([
  ['granted', { fulfilled: { isAuthor: true } }],
  [
    'prompt-with-rationale',
    { rejected: { isAuthor: false, msg: '您已拒绝当前权限，是否前去设置中重新开启此权限' } },
  ],
  ['denied', { rejected: { isAuthor: false, msg: '当前权限已被拒绝，是否前去设置中重新开启此权限' } }],
])('explains while the system asks, then passes on the answer "%s"', async (answer, expected) => {
  system.requestPermission.mockImplementation(async () => {
    const panels = document.querySelectorAll<HTMLElement>('.permission-panel')
    expect(panels).toHaveLength(1)
    expect(panels[0]?.textContent).toContain('相机')
    return answer
  })
  expect(await outcome()).toEqual(expected)
  expect(system.requestPermission).toHaveBeenCalledWith('android.permission.CAMERA')
  expect(document.querySelector('.permission-panel')).toBeNull()
  expect(permissionPanelView).toBeUndefined()
})

test('does not ask for granted permissions, or for any on iPhones', async () => {
  system.permissionState.mockResolvedValue('granted')
  expect(await outcome()).toEqual({ fulfilled: { isAuthor: true } })
  device.platformName = 'ios'
  system.permissionState.mockResolvedValue('denied')
  expect(await outcome()).toEqual({ fulfilled: { isAuthor: true } })
  expect(system.requestPermission).not.toHaveBeenCalled()
})

test('a failed check is no refusal, and closes the explanation', async () => {
  expect(await outcome({ ...camera, permissionID: '' })).toEqual({
    fulfilled: { isAuthor: false, msg: '缺少permissionID' },
  })
  system.requestPermission.mockRejectedValue(new Error('not declared'))
  expect(await outcome()).toEqual({ fulfilled: { isAuthor: false, msg: 'not declared' } })
  system.permissionState.mockRejectedValue({})
  expect(await outcome()).toEqual({ fulfilled: { isAuthor: false, msg: '检查权限失败' } })
  expect(document.querySelector('.permission-panel')).toBeNull()
})
