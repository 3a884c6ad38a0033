/// How sanitized tests look for leaks. The check now and then crashes over the memory that threads keep for themselves,
/// so it leaves that out. What only such memory points to then seems lost: the system's own libraries have some.
extern "C" {

const char* __lsan_default_options();
const char* __lsan_default_options() { return "use_tls=0:print_suppressions=0"; }

const char* __lsan_default_suppressions();
const char* __lsan_default_suppressions() {
    return "leak:ld-linux\nleak:libglib-2.0\nleak:libcrypto\nleak:libpulse\nleak:_dlerror_run\n";
}

} // extern "C"
