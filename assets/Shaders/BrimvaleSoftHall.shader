program softhall
queue 2500
depth test
